import { copyText } from '@/platform/clipboard';

import { useCountdown } from './useCountdown';

/** For a button that copies, and says so for a while: `const [copied, copy] = useCopying()`. */
export function useCopying(): [copied: boolean, copy: (text: string) => void] {
  const [secondsLeft, showCopied] = useCountdown();
  const copy = (text: string) =>
    void copyText(text).then(
      () => showCopied(3),
      () => undefined,
    );
  return [secondsLeft > 0, copy];
}
