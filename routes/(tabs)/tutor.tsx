import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { ChatRow } from '@/components/home/ChatRow';
import { FeatureCard } from '@/components/home/FeatureCard';
import { NewChatCard } from '@/components/home/NewChatCard';
import { StarterRows } from '@/components/home/Starters';
import { EmptyView } from '@/components/ui/EmptyView';
import { SearchField } from '@/components/ui/fields/SearchField';
import { Icon } from '@/components/ui/Icon';
import { SectionHeader } from '@/components/ui/SectionHeader';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { capabilityLabel, CHAT_ENTRIES } from '@/lib/capabilities';
import { useChatSearch, useChatSessions, type ChatSession } from '@/lib/chat';
import { ageText, useNow } from '@/lib/time';

const entries = Object.values(CHAT_ENTRIES);
/** So many more chats show when the end of the list comes near. */
const step = 10;

export default function TutorScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const now = useNow();
  const [search, setSearch] = useState('');
  const [visibleCount, setVisibleCount] = useState(20);
  const latest = useChatSessions(visibleCount + step);
  const found = useChatSearch(search);

  const isSearching = search.trim() !== '';
  const held = latest.items?.length ?? 0;
  const hasMore = latest.hasMore || held > visibleCount;
  const isFirstTime = latest.items?.length === 0 && !latest.hasMore;

  const openNew = (params = {}) =>
    router.navigate({ pathname: '/(workspace)/chat/[sessionId]', params: { sessionId: 'new', ...params } });

  function subtitleOf({ preferences, message_count, updated_at }: ChatSession) {
    const count = `${message_count} ${t('common.messages', { count: message_count })}`;
    const parts = [capabilityLabel(t, preferences.capability), count, ageText(t, updated_at, now)];
    return parts.filter(Boolean).join(' · ');
  }

  const header = (
    <View style={styles.header}>
      <NewChatCard onPress={() => openNew()} />
      <View style={styles.entries}>
        {entries.map(({ title, subtitle, params, ...look }) => (
          <View key={title} style={styles.entry}>
            <FeatureCard {...look} title={t(title)} subtitle={t(subtitle)} onPress={() => openNew(params)} />
          </View>
        ))}
      </View>
      {isFirstTime ? (
        <>
          <SectionHeader title={t('home.ask_title')} />
          <StarterRows onAsk={(prompt) => openNew({ prompt })} />
        </>
      ) : (
        <>
          <SearchField value={search} onChange={setSearch} placeholder={t('tutor.search_placeholder')} />
          <SectionHeader
            title={held > 0 ? `${t('tutor.history')} · ${latest.count}` : t('tutor.history')}
            action={
              !isSearching && hasMore ? (
                <View style={styles.more}>
                  <Text kind="caption" strong color="primary">
                    {t('tutor.load_more')}
                  </Text>
                  <Icon name="chevronDown" size={14} color={colors.primary} />
                </View>
              ) : null
            }
          />
        </>
      )}
    </View>
  );

  return (
    <Screen title={t('tabs.assistant')} isTab>
      <List
        query={isSearching ? found : latest}
        items={isSearching ? found.items : latest.items?.slice(0, visibleCount)}
        keyOf={({ session_id }) => session_id}
        header={header}
        empty={
          isSearching && !found.hasMore ? <EmptyView icon="search" message={t('tutor.no_match')} /> : null
        }
        renderItem={(session) => <ChatRow session={session} subtitle={subtitleOf(session)} />}
        onEndReached={() => held >= visibleCount && setVisibleCount(visibleCount + step)}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md },
  entries: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  entry: { flexBasis: '46%', flexGrow: 1, flexDirection: 'row' },
  more: { flexDirection: 'row', alignItems: 'center', gap: 2 },
});
