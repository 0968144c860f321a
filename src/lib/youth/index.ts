export { DEFAULT_YOUTH_LIMITS, youthLocked, type YouthSettings } from './client';
export { useYouthConfig, useYouthLocked, useYouthState, type YouthState } from './queries';
export { onYouthLock, refreshYouth, watchYouth } from './watch';
