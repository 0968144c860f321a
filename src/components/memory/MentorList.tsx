import { useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { EmptyView } from '@/components/ui/EmptyView';
import { SearchField } from '@/components/ui/fields/SearchField';
import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useMentors } from '@/lib/memory/queries';
import { findByText } from '@/lib/memory/search';

interface MentorListProps {
  search: string;
  onSearch: (search: string) => void;
}

/** The person's AI companions: what each remembers is in its chat. */
export function MentorList({ search, onSearch }: MentorListProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const mentors = useMentors();
  const found = mentors.data && findByText(mentors.data, search, ({ name }) => name);

  return (
    <List
      query={mentors}
      items={found}
      keyOf={({ bot_id }) => bot_id}
      header={
        mentors.data?.length ? (
          <>
            <SearchField value={search} onChange={onSearch} placeholder={t('memory.search')} />
            <Text kind="note" color="textSecondary">
              {`${found?.length} ${t('memory.entries', { count: found?.length ?? 0 })}`}
            </Text>
          </>
        ) : null
      }
      empty={mentors.data?.length ? null : <EmptyView icon="bot" message={t('agents.empty')} />}
      renderItem={({ bot_id: botId, name }) => (
        <ListCard
          title={name || t('common.untitled')}
          right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
          onPress={() => router.navigate({ pathname: '/(workspace)/agents/[botId]/chat', params: { botId } })}
        />
      )}
    />
  );
}
