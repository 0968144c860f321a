export { isRunning, overallScore, type Call, type Line } from './call';
export { audioAvailable, ensureMicPermission, type SpeakingScores } from './transport';
export { useCall } from './useCall';
