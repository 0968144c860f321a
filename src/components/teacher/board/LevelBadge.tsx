import { Badge } from '@/components/ui/figures/Badge';
import { useTheme, type ColorName } from '@/components/ui/theme';
import type { DisplayLevel } from '@/lib/teacher/board/board';

/** How each level is drawn. */
export const levelLooks: Record<DisplayLevel, { ink: ColorName; ground: ColorName }> = {
  err: { ink: 'dangerText', ground: 'dangerSoft' },
  urg: { ink: 'dangerText', ground: 'dangerSoft' },
  warn: { ink: 'warningText', ground: 'warningSoft' },
  warnc: { ink: 'warningText', ground: 'warningSoft' },
  done: { ink: 'successText', ground: 'successSoft' },
  muted: { ink: 'textSecondary', ground: 'inputBg' },
};

/** A few words about a student, coloured by how much they matter. */
export function LevelBadge({ label, level }: { label: string; level: DisplayLevel }) {
  const { colors } = useTheme();
  const { ink, ground } = levelLooks[level];
  return <Badge label={label} color={colors[ink]} background={colors[ground]} />;
}
