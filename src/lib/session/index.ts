export { fetchAuthStatus, smsSendCode, type AuthResult, type AuthStatus } from './client';
export { displayName } from './displayName';
export { onUserChange, refresh, useAuth } from './session';
