import { Badge } from '@/components/ui/figures/Badge';
import { useTranslation } from '@/i18n';
import { verdictLabel } from '@/lib/homework/labels';
import type { Tone } from '@/lib/tone';

const tones: Partial<Record<string, Tone>> = {
  correct: 'good',
  partial: 'warning',
  incorrect: 'bad',
  ai_failed: 'bad',
};

export const verdictTone = (verdict: string): Tone => tones[verdict] ?? 'quiet';

/** How an answer was marked. */
export function VerdictBadge({ verdict }: { verdict: string }) {
  const { t } = useTranslation();
  return <Badge label={verdictLabel(t, verdict)} tone={verdictTone(verdict)} />;
}
