import { Badge } from '@/components/ui/figures/Badge';
import { useTranslation, type Translate } from '@/i18n';
import type { Tone } from '@/lib/tone';

const tones: Partial<Record<string, Tone>> = {
  spine: 'busy',
  spine_ready: 'busy',
  spine_generating: 'warning',
  compiling: 'warning',
  compiled: 'good',
  ready: 'good',
  completed: 'good',
  error: 'bad',
};

interface BookBadgeProps {
  status: string;
  /** Says more than the status. */
  label?: string;
}

/** How far a book is. */
export function BookBadge({ status, label }: BookBadgeProps) {
  const { t } = useTranslation();
  return <Badge label={label ?? statusText(t, status)} tone={tones[status] ?? 'quiet'} />;
}

/** The same for a book and its pages. One that the app doesn't know shows as it came. */
export const statusText = (t: Translate, status: string) => t(`book.status_${status}`, status);
