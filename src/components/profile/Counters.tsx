import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useChatSessions } from '@/lib/chat';
import { useMasteryTopics } from '@/lib/learning/queries';
import { useQuestionEntries } from '@/lib/questions/queries';

/** What the person has gathered, each number leading to it. */
export function Counters() {
  const { t } = useTranslation();
  const router = useRouter();
  const chats = useChatSessions();
  const mistakes = useQuestionEntries({ is_correct: false, limit: 1 });
  const plans = useMasteryTopics();

  return (
    <View style={styles.row}>
      <Counter
        label={t('dom_tabs.asset_sessions')}
        count={chats.data?.length || undefined}
        onPress={() => router.navigate('/(tabs)/tutor')}
      />
      <Counter
        label={t('dom_tabs.asset_wrong')}
        count={mistakes.data?.total}
        onPress={() => router.navigate('/questions?scope=wrong')}
      />
      <Counter
        label={t('dom_tabs.asset_plans')}
        count={plans.data?.length}
        onPress={() => router.navigate('/(workspace)/learning')}
      />
    </View>
  );
}

function Counter({ label, count, onPress }: { label: string; count?: number; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <PressableScale onPress={onPress} style={[styles.card, { backgroundColor: colors.surface }]}>
      <Text kind="title" color="primary">
        {count ?? '--'}
      </Text>
      <Text numberOfLines={1} kind="note" color="textSecondary">
        {label}
      </Text>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  card: {
    flex: 1,
    alignItems: 'center',
    gap: 2,
    paddingVertical: 14,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
});
