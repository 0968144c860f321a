export { transcribeAudio, VoiceError } from './client';
export { synthesizeToPlayback } from './readAloud';
export { getActiveSpeakId, keepSilent, onPlaybackChange, playSound, stopPlayback } from './sound';
export { useDictation } from './useDictation';
export { useHoldToRecord } from './useHoldToRecord';
