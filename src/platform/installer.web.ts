export const installer = null;
