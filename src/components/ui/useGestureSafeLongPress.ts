import { useEffect, useState } from 'react';

type Action = () => void;

/**
 * Gives a binder for the rows of a screen: `<Pressable {...onLongPress(() => openMenu(row))} />`. The action runs
 * once the finger has lifted, so that what it opens is not hit by the end of the same touch.
 */
export function useGestureSafeLongPress() {
  const [{ bind, cancel }] = useState(createBinder);
  useEffect(() => cancel, [cancel]);
  return bind;
}

function createBinder() {
  let pending: Action | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => clearTimeout(timer);

  const bind = (action: Action) => ({
    onLongPress: () => {
      pending = action;
    },
    onPressOut: () => {
      if (!pending) return;
      cancel();
      timer = setTimeout(pending, 140);
      pending = undefined;
    },
  });
  return { bind, cancel };
}
