/*
 * Shows up to five chats with starter chips below them, or starter rows under another heading when
 * there are none. The number of sessions picks heading and layout together, and either layout
 * passes a chosen question to onAsk. Until the list is settled, an empty box of one row's height
 * holds the place.
 */
import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { capabilityLabel } from '@/lib/capabilities';
import { useChatSessions, type ChatSession } from '@/lib/chat';
import { ageText, useNow } from '@/lib/time';

import { ChatRow } from './ChatRow';
import { StarterChips, StarterRows } from './Starters';
import { useHomeMetrics } from './useHomeMetrics';

/**
 * Used both to ask for the sessions and to cut the list, so no more than five show even if more
 * come back.
 */
const shownCount = 5;

/** The latest chats, or questions to begin with where there are none. `onAsk` gets the question chosen. */
export function RecentChats({ onAsk }: { onAsk: (question: string) => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { row } = useHomeMetrics();
  const now = useNow();
  const { items: sessions = [], isPending, isShort } = useChatSessions(shownCount);

  // Empty parts are dropped before joining, so a chat without a capability label shows its age
  // alone, with no dot before it.
  const subtitleOf = ({ preferences, updated_at }: ChatSession) =>
    [capabilityLabel(t, preferences.capability), ageText(t, updated_at, now)].filter(Boolean).join(' · ');

  // An empty list counts as having no chats only when isShort is not set; otherwise the starters
  // stay back and the box remains.
  if (isPending || (isShort && sessions.length === 0)) {
    return <View style={[styles.pending, { height: row.height, backgroundColor: colors.surface }]} />;
  }
  return (
    <View style={styles.section}>
      <Text role="heading" aria-level={2} kind="heading">
        {t(sessions.length ? 'home.recent_chats' : 'home.ask_title')}
      </Text>
      {sessions.length ? (
        <>
          <View style={styles.rows}>
            {sessions.slice(0, shownCount).map((session) => (
              <ChatRow key={session.session_id} session={session} subtitle={subtitleOf(session)} />
            ))}
          </View>
          <StarterChips onAsk={onAsk} />
        </>
      ) : (
        <StarterRows onAsk={onAsk} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pending: { borderRadius: borderRadius.base, opacity: 0.5 },
  section: { gap: spacing.md },
  rows: { gap: spacing.sm },
});
