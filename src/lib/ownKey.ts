/**
 * Goes along in the app's own addresses of screens that begin something by themselves, such as a call. An address from
 * elsewhere can't have it, since each start of the app makes a new one: there, such a screen waits for a tap.
 */
export const ownKey = Math.random().toString(36).slice(2);
