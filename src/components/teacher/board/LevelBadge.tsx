import { Badge } from '@/components/ui/figures/Badge';
import type { DisplayLevel } from '@/lib/teacher/board/chips';
import type { Tone } from '@/lib/tone';

export const levelTones: Record<DisplayLevel, Tone> = {
  err: 'bad',
  urg: 'bad',
  warn: 'warning',
  warnc: 'warning',
  done: 'good',
  muted: 'quiet',
};

/** A few words about a student, coloured by how much they matter. */
export const LevelBadge = ({ label, level }: { label: string; level: DisplayLevel }) => (
  <Badge label={label} tone={levelTones[level]} />
);
