import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { useTranslation } from '@/i18n';
import { ASSIGN_KIND_ORDER, type AssignKind } from '@/lib/teacher/assignments';

import { kindIcons } from './kinds';

interface KindChipsProps {
  chosen: AssignKind;
  onChoose: (kind: AssignKind) => void;
  /** How many there are of a kind, where that is worth a word. */
  countOf: (kind: AssignKind) => number | undefined;
}

/** Papers, study plans, knowledge bases or books. */
export function KindChips({ chosen, onChoose, countOf }: KindChipsProps) {
  const { t } = useTranslation();
  return (
    <ChoiceChips
      label={t('teacher.assign')}
      choices={ASSIGN_KIND_ORDER.map((kind) => ({
        value: kind,
        label: [t(`teacher.tab_${kind}`), countOf(kind)].filter((part) => part !== undefined).join(' '),
        icon: kindIcons[kind],
      }))}
      chosen={chosen}
      onChoose={onChoose}
    />
  );
}
