import { Badge } from '@/components/ui/figures/Badge';
import type { IconName } from '@/components/ui/Icon';
import { useTranslation } from '@/i18n';
import { flagText, type RailFlag } from '@/lib/teacher/reports/overview';

const icons: Record<RailFlag['key'], IconName> = {
  silent: 'alertTriangle',
  stalled: 'target',
  drop: 'xCircle',
};

/** Something about a student that their teacher should look at. */
export function FlagBadge({ flag }: { flag: RailFlag }) {
  const { t } = useTranslation();
  return (
    <Badge icon={icons[flag.key]} label={flagText(t, flag)} tone={flag.level === 'err' ? 'bad' : 'warning'} />
  );
}
