/** Browsers install nothing: people download the app and open it themselves. */
export const installsUpdates = false;
