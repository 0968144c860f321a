import { Badge } from '@/components/ui/figures/Badge';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

/** How far a lesson is. */
export function LessonBadge({ status }: { status: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const looks = {
    ready: { color: colors.successText, background: colors.successSoft },
    failed: { color: colors.dangerText, background: colors.dangerSoft },
    generating: { color: colors.warningText, background: colors.warningSoft },
  };
  const known = status === 'ready' || status === 'failed' ? status : 'generating';
  return <Badge label={t(`lesson.status.${known}`)} {...looks[known]} />;
}
