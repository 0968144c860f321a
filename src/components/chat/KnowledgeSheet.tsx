import { SourceChoices } from '@/components/sources/SourceChoices';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { Source } from '@/lib/sources/queries';

interface KnowledgeSheetProps {
  visible: boolean;
  onClose: () => void;
  /** What the chat draws on, by `ref`. */
  selected: readonly string[];
  onToggle: (ref: string) => void;
  /** For a public base that a running chat may have to mount first. Without it, such a base is simply chosen. */
  onRequestMount?: (base: { ref: string; name: string }) => void;
}

/** Every tap counts at once. */
export function KnowledgeSheet({ selected, onToggle, onRequestMount, ...sheet }: KnowledgeSheetProps) {
  const { t } = useTranslation();

  function press({ key, label, mustMount }: Source) {
    if (mustMount && onRequestMount && !selected.includes(key)) onRequestMount({ ref: key, name: label });
    else onToggle(key);
  }

  return (
    <BottomSheet {...sheet} title={t('book.knowledge_bases')}>
      <SourceChoices
        kind="knowledge"
        chosen={selected.map((ref) => ({ key: ref, label: ref }))}
        onToggle={press}
        none={t('agents.no_knowledge_bases')}
        enabled={sheet.visible}
      />
    </BottomSheet>
  );
}
