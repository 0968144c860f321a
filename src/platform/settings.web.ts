export const openSettings = null;
