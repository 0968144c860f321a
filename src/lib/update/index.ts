export type { AppVersionInfo } from './client';
export { useVersionCheck } from './update';
