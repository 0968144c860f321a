import Constants from 'expo-constants';

const config = Constants.expoConfig;

/** What the build says about itself; empty or absent where it says nothing. */
export const appVersion = config?.version ?? '';
export const appBuild = config?.android?.versionCode;
export const configuredApiBase = String(config?.extra?.apiBase ?? '').trim();
