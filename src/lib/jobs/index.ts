export { countedProgress, isActive, stageProgress, type JobKind, type JobState } from './job';
export { useJob } from './useJob';
export { untilMade } from './untilMade';
export { jobErrorText, jobProgressText } from './texts';
