export { fetchAuthStatus, smsSendCode, type AuthResult, type AuthStatus } from './client';
export { resolveDisplayName } from './resolveDisplayName';
export { onUserChange, refresh, useAuth } from './session';
