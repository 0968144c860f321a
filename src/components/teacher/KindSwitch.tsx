import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { ASSIGN_KIND_ORDER, type AssignKind } from '@/lib/teacher/giving/assignments';

interface KindSwitchProps {
  current: AssignKind;
  onChange: (kind: AssignKind) => void;
  /** How many there are of a kind, where that is worth a word. */
  countOf: (kind: AssignKind) => number | undefined;
}

/** Papers, study plans, knowledge bases or books. */
export function KindSwitch({ countOf, ...choice }: KindSwitchProps) {
  const { t } = useTranslation();
  const views = ASSIGN_KIND_ORDER.map((kind) => ({
    value: kind,
    label: [t(`teacher.tab_${kind}`), countOf(kind)].filter((part) => part !== undefined).join(' '),
  }));
  return <ViewSwitch views={views} {...choice} />;
}
