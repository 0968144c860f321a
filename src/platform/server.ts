import { configuredApiBase } from './app';

/** The address of the API server, where the build names no other. */
export const apiBase = configuredApiBase || 'https://api.kestavia.com';
