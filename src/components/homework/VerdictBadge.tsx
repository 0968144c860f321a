import { Badge } from '@/components/ui/figures/Badge';
import { useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { verdictLabel } from '@/lib/homework/labels';

interface VerdictLook {
  color: ColorName;
  /** Of a badge, and of the letters in it. */
  ground: ColorName;
  ink: ColorName;
}

const failed: VerdictLook = { color: 'error', ground: 'dangerSoft', ink: 'dangerText' };
const waiting: VerdictLook = { color: 'textMuted', ground: 'surfaceLight', ink: 'textSecondary' };
const looks: Partial<Record<string, VerdictLook>> = {
  correct: { color: 'success', ground: 'successSoft', ink: 'successText' },
  partial: { color: 'warning', ground: 'warningSoft', ink: 'warningText' },
  incorrect: failed,
  ai_failed: failed,
};

export const verdictLook = (verdict: string): VerdictLook => looks[verdict] ?? waiting;

/** How an answer was marked. */
export function VerdictBadge({ verdict }: { verdict: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { ground, ink } = verdictLook(verdict);
  return <Badge label={verdictLabel(t, verdict)} color={colors[ink]} background={colors[ground]} />;
}
