import { findEnglishAudio, type EnglishAudioModule } from '@modules/english-audio';

export type { EnglishAudioModule };

/** What hears and speaks in a call; null where the device has none. */
export const findCallAudio = (): EnglishAudioModule | null => findEnglishAudio();
