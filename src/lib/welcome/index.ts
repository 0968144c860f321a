export { ensureWelcomeLine, getCachedWelcomeLine } from './welcome';
