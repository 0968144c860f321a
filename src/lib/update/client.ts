import { record, requestJson, text } from '@/lib/http';

/** The newest version that the server knows. */
export interface AppVersionInfo {
  /** Numbers with dots between them; empty where the server names none. */
  version: string;
  /** Empty where there is nothing to download. */
  download_url: string;
  release_notes: string;
  force_update: boolean;
}

export async function fetchAppVersion(): Promise<AppVersionInfo> {
  const info = record(await requestJson('/api/system/app-version', { query: { platform: 'mobile' } }));
  const address = text(info.download_url);
  return {
    version: text(info.version),
    download_url: /^https?:\/\//i.test(address) ? address : '',
    release_notes: text(info.release_notes),
    force_update: info.force_update === true,
  };
}
