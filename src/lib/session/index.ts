export { fetchAuthStatus, smsSendCode, type AuthResult, type AuthStatus } from './client';
export { resolveDisplayName } from './resolveDisplayName';
export { onUserChange, refresh, signedInPerson, useAuth } from './session';
