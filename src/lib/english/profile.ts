/** So many scores of single words make the profile of a voice. */
export const wordSamplesAim = 30;

/** How well someone says a sound, from its average. */
export function toneOf(average: number): 'weak' | 'wip' | 'solid' {
  if (average < 60) return 'weak';
  return average < 80 ? 'wip' : 'solid';
}
