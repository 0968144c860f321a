import type { Clip } from './player';

export type { Clip };

export const readySpeaker = async (): Promise<void> => undefined;

export function startClip(uri: string, onEnd: () => void): Clip {
  const audio = new Audio(uri);
  let stopped = false;
  audio.onended = onEnd;
  const started = audio.play().catch((error: unknown) => {
    if (!stopped) throw error;
  });
  return {
    started,
    stop() {
      stopped = true;
      audio.pause();
    },
  };
}
