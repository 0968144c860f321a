export { loadConsent, useLegalConsent } from './consent';
export { recordConsentEvent } from './events';
