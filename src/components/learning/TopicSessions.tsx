/*
 * Lists up to six chats of a path, with a button for a new one below. The query's state comes in
 * from outside and decides what stands above the button: rows, an error with a retry, or one line
 * of text. `SessionRow` turns a chat into its title, a line on its state and the beginning of its
 * last message. Opening an old chat and beginning a new one go through the same callback.
 */
import { StyleSheet, View } from 'react-native';

import type { Loading } from '@/components/frame/Loaded';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { ListNotice } from '@/components/ui/ListNotice';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import type { TopicSession } from '@/lib/learning/client';
import { beginningOf } from '@/lib/markup';
import { formatRelative, useNow } from '@/lib/time';

interface TopicSessionsProps {
  sessions: Loading<TopicSession[]>;
  /** Begins a new chat where none is named. */
  onOpen: (sessionId?: string) => void;
}

/** The latest chats of a path. */
export function TopicSessions({
  sessions: { data, error, isFetching, refetch },
  onOpen,
}: TopicSessionsProps) {
  // Data wins over an error, so a failed refresh leaves the known chats in view. The error shows
  // only without data and while nothing is being fetched, so a retry swaps it for the loading
  // line. The chats are cut to six in the order they came, not sorted here. The new-chat button
  // calls `onOpen` through a function of its own, as the press event would otherwise arrive as the
  // session id.
  const { t } = useTranslation();
  return (
    <Card title={t('learning.mastery_sessions')}>
      {data ? (
        data
          .slice(0, 6)
          .map((session) => (
            <SessionRow
              key={session.session_id}
              session={session}
              onPress={() => onOpen(session.session_id)}
            />
          ))
      ) : error && !isFetching ? (
        <ListNotice text={errorText(t, error)} onRetry={() => void refetch()} />
      ) : null}
      {/* Both take one line, so that nothing below moves where there is no chat yet. */}
      {(data ? data.length === 0 : isFetching) && (
        <Text kind="note" color="textSecondary">
          {t(data ? 'learning.no_sessions' : 'common.loading')}
        </Text>
      )}
      <Button kind="outlined" icon="plus" label={t('learning.new_session')} onPress={() => onOpen()} />
    </Card>
  );
}

function SessionRow({ session, onPress }: { session: TopicSession; onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The present time comes from a hook and is handed to `formatRelative`, so the age of a chat is
  // reckoned from it on each render.
  const now = useNow();
  const { title, isRunning, message_count, updated_at, has_pending_question, last_message } = session;
  // While the tutor is answering, that alone replaces the number of messages and the age.
  const state = isRunning
    ? [t('learning.tutor_responding')]
    : [t('learning.n_messages', { count: message_count }), formatRelative(t, updated_at, now)];
  // Added to either form, so a running chat can carry it as well. Empty parts are filtered out
  // before joining, so that no dot is left standing alone.
  if (has_pending_question) state.push(t('learning.pending_question_badge'));
  return (
    <Pressable role="button" onPress={onPress} style={styles.row}>
      <Icon
        name={isRunning ? 'play' : 'messageCircle'}
        color={isRunning ? colors.primary : colors.textMuted}
      />
      <View style={styles.texts}>
        <Text numberOfLines={1} strong>
          {title || t('learning.untitled_session')}
        </Text>
        <Text numberOfLines={1} kind="note" color={has_pending_question ? 'warningText' : 'textSecondary'}>
          {state.filter(Boolean).join(' · ')}
        </Text>
        {last_message ? (
          <Text numberOfLines={1} kind="note" color="textSecondary">
            {beginningOf(last_message, 80)}
          </Text>
        ) : null}
      </View>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

/**
 * The minimum height keeps a row easy to press even without a last message, and `texts` takes the
 * width between the two icons.
 */
const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1 },
});
