/** A phone opens the app at its first screen. */
export const openedAddress: `./${string}` | '' = '';
