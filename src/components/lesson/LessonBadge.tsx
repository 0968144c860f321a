import { Badge } from '@/components/ui/figures/Badge';
import { useTranslation } from '@/i18n';

const tones = { ready: 'good', failed: 'bad', generating: 'warning' } as const;

/** How far a lesson is. */
export function LessonBadge({ status }: { status: string }) {
  const { t } = useTranslation();
  const known = status === 'ready' || status === 'failed' ? status : 'generating';
  return <Badge label={t(`lesson.status.${known}`)} tone={tones[known]} />;
}
