import { configuredApiBase } from './app';

/** In browsers the server that sent the app also answers its requests. */
export const apiBase = configuredApiBase || window.location.origin;
