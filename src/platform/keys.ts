import type { TextInputKeyPressEvent } from 'react-native';

/** Whether a key sends what was typed. On a phone's keyboard, Enter breaks the line. */
export const isSendKey = (_: TextInputKeyPressEvent): boolean => false;
