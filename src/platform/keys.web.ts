import type { TextInputKeyPressEvent } from 'react-native';

/**
 * Whether a key sends what was typed: Enter at a computer, while Shift and Enter break the line. Where Chinese is being
 * composed, Enter belongs to that; Safari tells so only by the key's code.
 */
export function isSendKey({ nativeEvent: key }: TextInputKeyPressEvent): boolean {
  if (!(key instanceof KeyboardEvent) || key.key !== 'Enter' || key.shiftKey) return false;
  return !key.isComposing && key.keyCode !== 229 && matchMedia('(pointer: fine)').matches;
}
