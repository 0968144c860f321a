import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { borderRadius, fontSize, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation } from '@/i18n';
import { capabilityLabel } from '@/lib/capabilities';
import { useChatSessions, useDeleteChatSession, type ChatSession } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { ageText } from '@/lib/time';

import { ChatRow } from './ChatRow';
import { StarterChips, StarterRows } from './Starters';
import { useHomeMetrics } from './useHomeMetrics';

/** The latest chats, or questions to begin with where there are none. `onAsk` gets the question chosen. */
export function RecentChats({ onAsk }: { onAsk: (question: string) => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { row } = useHomeMetrics();
  const { data: sessions = [], isPending } = useChatSessions();

  if (isPending) {
    return <View style={[styles.pending, { height: row.height, backgroundColor: colors.surface }]} />;
  }
  return (
    <View style={styles.section}>
      <Text role="heading" style={[styles.heading, { color: colors.text }]}>
        {t(sessions.length ? 'home.recent_chats' : 'home.ask_title')}
      </Text>
      {sessions.length ? (
        <>
          <ChatRows sessions={sessions.slice(0, 5)} />
          <StarterChips onAsk={onAsk} />
        </>
      ) : (
        <StarterRows onAsk={onAsk} />
      )}
    </View>
  );
}

/** A press opens a chat, a long one asks whether to delete it. */
function ChatRows({ sessions }: { sessions: ChatSession[] }) {
  const { t } = useTranslation();
  const router = useRouter();
  const onLongPress = useGestureSafeLongPress();
  const { mutateAsync: deleteSession } = useDeleteChatSession();

  const askToDelete = (id: string, title: string) =>
    void dialog.confirm({
      title: t('common.delete'),
      message: `${t('chat.delete_session')} "${title}"?`,
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteSession(id),
    });

  return (
    <View style={styles.rows}>
      {sessions.map(({ session_id, title, preferences, updated_at }) => {
        const shownTitle = title || t('common.untitled');
        return (
          <ChatRow
            key={session_id}
            title={shownTitle}
            subtitle={`${capabilityLabel(t, preferences.capability)} · ${ageText(t, updated_at)}`}
            onPress={() =>
              router.push({ pathname: '/(workspace)/chat/[sessionId]', params: { sessionId: session_id } })
            }
            {...onLongPress(() => askToDelete(session_id, shownTitle))}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  pending: { borderRadius: borderRadius.base, opacity: 0.5 },
  section: { gap: spacing.md },
  heading: { fontSize: fontSize.md, fontWeight: fontWeight.bold },
  rows: { gap: spacing.sm },
});
