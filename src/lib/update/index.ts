export type { AppVersionInfo } from './client';
export { checkForUpdates, useVersionCheck } from './update';
