import { mediaSource } from '@/pages/kit/script/media';

let player: HTMLAudioElement | null = null;
let playing: HTMLElement | null = null;

/** One clip plays at a time; a second tap ends it. */
export async function toggleVoice(bubble: HTMLElement) {
  const ends = bubble === playing;
  stopVoice();
  const { clip } = bubble.dataset;
  if (ends || !clip) return;
  playing = bubble;
  bubble.classList.add('playing');
  const source = await mediaSource(clip);
  if (playing !== bubble) return;
  player = new Audio(source);
  player.onended = player.onerror = stopVoice;
  player.play().catch(stopVoice);
}

export function stopVoice() {
  player?.pause();
  playing?.classList.remove('playing');
  player = playing = null;
}
