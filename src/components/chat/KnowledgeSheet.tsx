import { BottomSheet } from '@/components/ui/BottomSheet';
import { ChoiceRow } from '@/components/ui/ChoiceRow';
import { ListNotice } from '@/components/ui/ListNotice';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import type { PickableKb } from '@/lib/knowledge/client';
import { usePickableKbs } from '@/lib/knowledge/queries';

interface KnowledgeSheetProps {
  visible: boolean;
  onClose: () => void;
  /** What the chat draws on, by `ref`. */
  selected: readonly string[];
  onToggle: (ref: string) => void;
  /** For a public base that a running chat may have to mount first. Without it, such a base is simply chosen. */
  onRequestMount?: (base: PickableKb) => void;
}

/** Every tap counts at once. */
export function KnowledgeSheet({ selected, onToggle, onRequestMount, ...sheet }: KnowledgeSheetProps) {
  const { t } = useTranslation();
  const bases = usePickableKbs({ enabled: sheet.visible });

  function press(base: PickableKb) {
    const needsMount = base.isPublic && !base.mounted && !selected.includes(base.ref);
    if (needsMount && onRequestMount) onRequestMount(base);
    else onToggle(base.ref);
  }

  return (
    <BottomSheet {...sheet} title={t('book.knowledge_bases')}>
      {bases.data?.map((base) => (
        <ChoiceRow
          key={base.ref}
          label={base.name}
          note={base.isPublic ? t('dom_kbmarket.public_on') : undefined}
          checked={selected.includes(base.ref)}
          onPress={() => press(base)}
        />
      ))}
      {bases.isPending && <ListNotice />}
      {bases.data?.length === 0 && <ListNotice text={t('agents.no_knowledge_bases')} />}
      {!bases.data && bases.error && (
        <ListNotice text={errorText(t, bases.error)} onRetry={() => void bases.refetch()} />
      )}
    </BottomSheet>
  );
}
