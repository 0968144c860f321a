import { useMemo, useState, type ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import { List } from '@/components/frame/List';
import { EmptyState } from '@/components/ui/EmptyState';
import { FoldingTitle } from '@/components/ui/Folding';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import type { DocumentLayer } from '@/lib/memory/client';
import { bySection, type MemoryDocEntry, type MemorySection } from '@/lib/memory/document';
import { useDeleteEntry, useMemoryDoc } from '@/lib/memory/queries';
import { cut } from '@/lib/text';

import { EntryCard } from './EntryCard';
import { EntrySheet } from './EntrySheet';

interface EntryListProps {
  layer: DocumentLayer;
  /** Names the document. */
  surfaceKey: string;
  /** Scrolls with the entries, above them. */
  header: ReactElement;
}

/** What stands in a document of the memory, to read and to delete. */
export function EntryList({ layer, surfaceKey, header }: EntryListProps) {
  const { t } = useTranslation();
  const doc = useMemoryDoc(layer, surfaceKey);
  const { mutateAsync: deleteEntry } = useDeleteEntry(layer, surfaceKey);
  const [open, setOpen] = useState<MemoryDocEntry | null>(null);
  const [folded, setFolded] = useState<readonly string[]>([]);
  const entries = doc.data?.entries;
  const rows = useMemo(
    () => entries && rowsOf(bySection(entries, t('memory.uncategorized')), folded),
    [entries, folded, t],
  );

  const toggle = (name: string) =>
    setFolded(folded.includes(name) ? folded.filter((other) => other !== name) : [...folded, name]);

  const askToDelete = ({ id, text }: MemoryDocEntry) =>
    void dialog.confirm({
      title: t('memory.delete_title'),
      message: `${t('memory.delete_message')}\n\n${t('memory.delete_preview', { text: cut(text, 60) })}`,
      confirmText: t('common.delete'),
      confirmWord: t('memory.delete_confirm_word'),
      confirmHint: t('memory.delete_confirm_hint'),
      destructive: true,
      action: () => deleteEntry(id),
    });

  return (
    <>
      <List
        query={doc}
        items={rows}
        keyOf={({ key }) => key}
        loadingText={t('memory.loading')}
        header={header}
        empty={<EmptyState icon="fileText" text={t('memory.no_entries')} />}
        renderItem={(row) =>
          row.entry ? (
            <EntryCard
              text={row.entry.text}
              footer={<References count={row.entry.refs.length} />}
              onOpen={() => setOpen(row.entry)}
              onDelete={() => askToDelete(row.entry)}
            />
          ) : (
            <View style={styles.section}>
              <FoldingTitle
                title={`${row.section.name} (${row.section.entries.length})`}
                isOpen={!folded.includes(row.section.name)}
                onToggle={() => toggle(row.section.name)}
              />
            </View>
          )
        }
      />
      {open && <EntrySheet {...open} onClose={() => setOpen(null)} />}
    </>
  );
}

type Row = { key: string } & ({ section: MemorySection; entry?: undefined } | { entry: MemoryDocEntry });

/** Each heading with its entries, unless it is folded. */
const rowsOf = (sections: readonly MemorySection[], folded: readonly string[]): Row[] =>
  sections.flatMap((section) => [
    { key: `section ${section.name}`, section },
    ...(folded.includes(section.name)
      ? []
      : section.entries.map((entry, index) => ({ key: `${entry.id} ${index}`, entry }))),
  ]);

/** How many notes say where an entry comes from. */
function References({ count }: { count: number }) {
  const { colors } = useTheme();
  if (count === 0) return null;
  return (
    <View style={styles.references}>
      <Icon name="link" size={13} color={colors.textMuted} />
      <Text kind="caption" color="textSecondary">
        {count}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: spacing.sm, paddingHorizontal: spacing.xs },
  references: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
