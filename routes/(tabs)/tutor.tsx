import { useRouter } from 'expo-router';
import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { Screen } from '@/components/frame/Screen';
import { useTabBarHeight } from '@/components/frame/useTabBarHeight';
import { ChatRow } from '@/components/home/ChatRow';
import { FeatureCard } from '@/components/home/FeatureCard';
import { NewChatCard } from '@/components/home/NewChatCard';
import { StarterRows } from '@/components/home/Starters';
import { AboveKeyboard } from '@/components/ui/AboveKeyboard';
import { EmptyView } from '@/components/ui/EmptyView';
import { ErrorView } from '@/components/ui/ErrorView';
import { Icon } from '@/components/ui/Icon';
import { Input } from '@/components/ui/Input';
import { LoadingView } from '@/components/ui/LoadingView';
import { Pressable } from '@/components/ui/Pressable';
import { SectionHeader } from '@/components/ui/SectionHeader';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { capabilityLabel, CHAT_ENTRIES } from '@/lib/capabilities';
import { useChatSessions, type ChatSession } from '@/lib/chat';
import { errorText } from '@/lib/http';
import { ageText, useNow } from '@/lib/time';

const entries = Object.values(CHAT_ENTRIES);

export default function TutorScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const now = useNow();
  const tabBarHeight = useTabBarHeight();
  const sessions = useChatSessions();
  const [search, setSearch] = useState('');
  const [visibleCount, setVisibleCount] = useState(20);

  const held = sessions.data ?? [];
  const query = search.trim().toLowerCase();
  const shown = query
    ? held.filter(({ title }) => title.toLowerCase().includes(query))
    : held.slice(0, visibleCount);
  const isFirstTime = sessions.data?.length === 0;

  const openNew = (params = {}) =>
    router.navigate({ pathname: '/(workspace)/chat/[sessionId]', params: { sessionId: 'new', ...params } });

  function subtitleOf({ preferences, message_count, updated_at }: ChatSession) {
    const count = `${message_count} ${t('common.messages')}`;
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
          <View>
            <Input
              icon="search"
              value={search}
              onChangeText={setSearch}
              placeholder={t('tutor.search_placeholder')}
              returnKeyType="search"
              style={styles.searchField}
            />
            {search !== '' && (
              <Pressable
                role="button"
                aria-label={t('dom_tabs.a11y_clear_search')}
                onPress={() => setSearch('')}
                style={styles.clear}
              >
                <Icon name="close-circle" size={18} color={colors.textMuted} />
              </Pressable>
            )}
          </View>
          <SectionHeader
            title={held.length > 0 ? `${t('tutor.history')} · ${held.length}` : t('tutor.history')}
            action={
              !query && held.length > visibleCount ? (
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
      <AboveKeyboard below={tabBarHeight} style={styles.fill}>
        <FlatList
          data={shown}
          keyExtractor={(session) => session.session_id}
          ListHeaderComponent={header}
          ListEmptyComponent={
            sessions.isPending ? (
              <LoadingView />
            ) : !sessions.data ? (
              <ErrorView message={errorText(t, sessions.error)} onRetry={() => void sessions.refetch()} />
            ) : isFirstTime ? null : (
              <EmptyView icon="search" message={t('tutor.no_match')} />
            )
          }
          renderItem={({ item }) => <ChatRow session={item} subtitle={subtitleOf(item)} />}
          keyboardShouldPersistTaps="handled"
          onEndReached={() => setVisibleCount((count) => (count < held.length ? count + 10 : count))}
          onEndReachedThreshold={0.3}
          contentContainerStyle={styles.list}
        />
      </AboveKeyboard>
    </Screen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  list: {
    width: '100%',
    maxWidth: 640,
    alignSelf: 'center',
    gap: spacing.sm,
    padding: spacing.base,
    paddingBottom: spacing.xl,
  },
  header: { gap: spacing.md },
  entries: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  entry: { flexBasis: '46%', flexGrow: 1, flexDirection: 'row' },
  searchField: { paddingRight: 44 },
  clear: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    width: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  more: { flexDirection: 'row', alignItems: 'center', gap: 2 },
});
