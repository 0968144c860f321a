import type { TextInputKeyPressEvent } from 'react-native';

/** Whether a key sends what was typed. On a phone's keyboard, Enter breaks the line. */
export const isSendKey = (_: TextInputKeyPressEvent): boolean => false;

/** What lets the keys of a computer press something. Phones need nothing. */
export const keysToPress = {};
