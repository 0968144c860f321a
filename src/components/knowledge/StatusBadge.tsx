/*
 * Turns the status of a base into a coloured badge by way of `baseState`, or draws nothing when
 * that yields no state.
 */
import { Badge } from '@/components/ui/figures/Badge';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { baseState } from '@/lib/knowledge/status';

/** How far a base is indexed, as far as the server says so. */
export function StatusBadge({ status }: { status: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const state = baseState(status);
  if (!state) return null;
  // Maps the tone to theme colours. A tone added to `baseState` needs an entry here, or the lookup
  // finds nothing and the badge gets no colours.
  const look = {
    good: { color: colors.successText, background: colors.successSoft },
    busy: { color: colors.infoText, background: colors.infoSoft },
    warning: { color: colors.warningText, background: colors.warningSoft },
    bad: { color: colors.dangerText, background: colors.dangerSoft },
    quiet: { color: colors.textSecondary, background: colors.inputBg },
  }[state.tone];
  return <Badge label={t(state.label)} {...look} />;
}
