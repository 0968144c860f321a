export {
  DEFAULT_YOUTH_LIMITS,
  isPin,
  youthLocked,
  type YouthAction,
  type YouthLimits,
  type YouthSettings,
} from './client';
export {
  useYouthConfig,
  useYouthLock,
  useYouthLocked,
  useYouthSettings,
  useYouthState,
  youthErrorText,
  type YouthState,
} from './queries';
export {
  changeYouthMode,
  clearYouthPin,
  endBreakReminder,
  exemptFromCurfew,
  onYouthLock,
  refreshYouth,
  watchYouth,
} from './watch';
