export { transcribeAudio, VoiceError, type VoiceErrorCode } from './client';
export { getActiveSpeakId, onPlaybackChange, stopPlayback, synthesizeToPlayback } from './readAloud';
export { useDictation } from './useDictation';
export { useHoldToRecord } from './useHoldToRecord';
