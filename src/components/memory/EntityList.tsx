import { useDeferredValue, useState } from 'react';

import { List } from '@/components/frame/List';
import type { Loading } from '@/components/frame/Loaded';
import { EmptyView } from '@/components/ui/EmptyView';
import { SearchField } from '@/components/ui/fields/SearchField';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { SnapshotEntity, SurfaceSnapshot } from '@/lib/memory/client';
import { findByText } from '@/lib/memory/search';

import { EntryCard } from './EntryCard';
import { EntrySheet } from './EntrySheet';

interface EntityListProps {
  snapshot: Loading<SurfaceSnapshot>;
  search: string;
  onSearch: (search: string) => void;
}

/** What a part of the app remembers, to search and to read. */
export function EntityList({ snapshot, search, onSearch }: EntityListProps) {
  const { t } = useTranslation();
  const [open, setOpen] = useState<SnapshotEntity | null>(null);
  const entities = snapshot.data?.entities;
  // Typing goes before drawing what is found.
  const wanted = useDeferredValue(search);
  const found = entities && findByText(entities, wanted, ({ content }) => content);

  return (
    <>
      <List
        query={snapshot}
        items={found}
        keyOf={({ id }) => id}
        loadingText={t('memory.loading')}
        header={
          entities?.length ? (
            <>
              <SearchField value={search} onChange={onSearch} placeholder={t('memory.search')} />
              <Text kind="note" color="textSecondary">
                {`${found?.length} / ${entities.length} ${t('memory.entries', { count: entities.length })}`}
              </Text>
            </>
          ) : null
        }
        empty={<EmptyView message={t('memory.no_entries')} />}
        renderItem={(entity) => (
          <EntryCard
            title={entity.label}
            text={entity.content}
            footer={
              <Text kind="caption" color="textSecondary">
                {entity.ts}
              </Text>
            }
            onOpen={() => setOpen(entity)}
          />
        )}
      />
      {open && (
        <EntrySheet id={open.id} title={open.label} text={open.content} onClose={() => setOpen(null)} />
      )}
    </>
  );
}
