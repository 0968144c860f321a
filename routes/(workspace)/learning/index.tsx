import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { TopicCard, TopicRow } from '@/components/learning/TopicCard';
import { EmptyState } from '@/components/ui/EmptyState';
import { SearchField } from '@/components/ui/fields/SearchField';
import { FoldingTitle } from '@/components/ui/Folding';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { ActionSheet, type SheetAction } from '@/components/ui/windows/ActionSheet';
import { useTranslation, type TextKey } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { MasteryTopic } from '@/lib/learning/client';
import { filterTopics, groupMasteryTopics, type TopicGroup } from '@/lib/learning/groups';
import { useArchiveTopic, useDeleteTopic, useMasteryTopics } from '@/lib/learning/queries';

const sections: { group: TopicGroup; title: TextKey; folds?: boolean }[] = [
  { group: 'hero', title: 'learning.section_continue' },
  { group: 'in_progress', title: 'learning.section_in_progress' },
  { group: 'not_started', title: 'learning.not_started' },
  { group: 'completed', title: 'learning.completed', folds: true },
  { group: 'archived', title: 'learning.archived', folds: true },
];

type Row = { group: TopicGroup; topic: MasteryTopic } | { group: TopicGroup; count: number };

/** The two paths to go on with, then all others by how far they are. A long press archives or deletes one. */
export default function LearningIndex() {
  const { t } = useTranslation();
  const router = useRouter();
  const topics = useMasteryTopics('all');
  const { mutate: archive } = useArchiveTopic();
  const { mutateAsync: deleteTopic } = useDeleteTopic();
  const onLongPress = useGestureSafeLongPress();
  const [search, setSearch] = useState('');
  const [opened, setOpened] = useState<TopicGroup[]>([]);
  const [pressed, setPressed] = useState<MasteryTopic | null>(null);

  const isSearching = search.trim() !== '';
  const groups = groupMasteryTopics(filterTopics(topics.data ?? [], search));
  const isOpen = (group: TopicGroup) => isSearching || opened.includes(group);
  const rows = sections.flatMap(({ group, folds }): Row[] => {
    const found = groups[group];
    if (found.length === 0) return [];
    const shown = folds && !isOpen(group) ? [] : found;
    return [{ group, count: found.length }, ...shown.map((topic) => ({ group, topic }))];
  });

  const create = () => router.navigate('/(workspace)/learning/create');
  const toggle = (group: TopicGroup) =>
    setOpened(opened.includes(group) ? opened.filter((other) => other !== group) : [...opened, group]);

  const actionsFor = ({ path_id: pathId, metadata }: MasteryTopic): SheetAction[] => {
    const isArchived = metadata.status === 'archived';
    return [
      {
        key: 'archive',
        label: t(isArchived ? 'learning.unarchive' : 'learning.archive'),
        icon: 'folder',
        onPress: () => archive({ pathId, archived: !isArchived }, { onError: tellFailure }),
      },
      {
        key: 'delete',
        label: t('common.delete'),
        icon: 'trash',
        danger: true,
        onPress: () =>
          void dialog.confirm({
            title: t('common.delete'),
            message: t('learning.delete_confirm'),
            confirmText: t('common.delete'),
            destructive: true,
            action: () => deleteTopic(pathId),
          }),
      },
    ];
  };
  const tellFailure = (error: Error) => void dialog.alert(errorText(t, error));

  function renderRow(row: Row) {
    if ('topic' in row) {
      const Item = row.group === 'hero' ? TopicCard : TopicRow;
      return (
        <Item
          topic={row.topic}
          onPress={() =>
            router.navigate({
              pathname: '/(workspace)/learning/[bookId]',
              params: { bookId: row.topic.path_id },
            })
          }
          {...onLongPress(() => setPressed(row.topic))}
        />
      );
    }
    const section = sections.find(({ group }) => group === row.group);
    const title = section ? t(section.title) : '';
    if (section?.folds) {
      return (
        <FoldingTitle
          title={`${title} (${row.count})`}
          isOpen={isOpen(row.group)}
          onToggle={() => toggle(row.group)}
        />
      );
    }
    return (
      <Text role="heading" size={16} strong style={styles.heading}>
        {row.group === 'hero' ? title : `${title} (${row.count})`}
      </Text>
    );
  }

  return (
    <Screen title={t('learning.title')} rightAction={{ label: t('common.create'), onPress: create }}>
      <List
        query={topics}
        items={rows}
        keyOf={(row) => ('topic' in row ? row.topic.path_id : row.group)}
        renderItem={renderRow}
        header={
          topics.data?.length ? (
            <SearchField value={search} onChange={setSearch} placeholder={t('learning.search_placeholder')} />
          ) : null
        }
        empty={
          isSearching ? (
            <ListNotice text={t('learning.no_results')} />
          ) : (
            <EmptyState
              icon="graduationCap"
              text={t('learning.empty_title')}
              hint={t('learning.empty_desc')}
              actionLabel={t('learning.create_first')}
              onAction={create}
            />
          )
        }
      />
      <ActionSheet
        visible={pressed !== null}
        title={pressed?.name}
        onClose={() => setPressed(null)}
        actions={pressed ? actionsFor(pressed) : []}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({ heading: { marginTop: spacing.sm } });
