export { countedProgress, isActive, stageProgress, type JobKind } from './job';
export { useJob } from './useJob';
export { untilMade } from './untilMade';
export { jobErrorText, jobProgressText } from './texts';
