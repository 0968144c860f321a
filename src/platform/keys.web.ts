import type { KeyboardEvent as KeyPress } from 'react';
import type { TextInputKeyPressEvent } from 'react-native';

/**
 * Whether a key sends what was typed: Enter at a computer, while Shift and Enter break the line. Where Chinese is being
 * composed, Enter belongs to that; Safari tells so only by the key's code.
 */
export function isSendKey({ nativeEvent: key }: TextInputKeyPressEvent): boolean {
  if (!(key instanceof KeyboardEvent) || key.key !== 'Enter' || key.shiftKey) return false;
  return !key.isComposing && key.keyCode !== 229 && matchMedia('(pointer: fine)').matches;
}

const pressedBySpace = ['checkbox', 'switch', 'radio', 'tab'];

/** Lets Space press whatever it presses on any page. Buttons and links have their keys already. */
export const keysToPress = {
  onKeyDownCapture(event: KeyPress<HTMLElement>) {
    const { key, target, currentTarget, repeat } = event;
    if (key !== ' ' || target !== currentTarget) return;
    if (!pressedBySpace.includes(currentTarget.getAttribute('role') ?? '')) return;
    // Otherwise the page scrolls.
    event.preventDefault();
    if (!repeat) currentTarget.click();
  },
};
