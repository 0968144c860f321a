import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Stat } from '@/components/ui/figures/Stat';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useChatSessions } from '@/lib/chat';
import { useMasteryTopics } from '@/lib/learning/queries';
import { useQuestionEntries } from '@/lib/questions/queries';

/** What the person has gathered, each number leading to it. */
export function Counters() {
  const { t } = useTranslation();
  const router = useRouter();
  const chats = useChatSessions(1);
  const mistakes = useQuestionEntries({ is_correct: false, limit: 1 });
  const plans = useMasteryTopics();

  return (
    <View style={styles.row}>
      <Stat
        raised
        color="primary"
        label={t('dom_tabs.asset_sessions')}
        value={(chats.items?.length && chats.count) || '--'}
        onPress={() => router.navigate('/(tabs)/tutor')}
      />
      <Stat
        raised
        color="primary"
        label={t('dom_tabs.asset_wrong')}
        value={mistakes.data?.total ?? '--'}
        onPress={() => router.navigate('/questions?scope=wrong')}
      />
      <Stat
        raised
        color="primary"
        label={t('dom_tabs.asset_plans')}
        value={plans.data?.length ?? '--'}
        onPress={() => router.navigate('/(workspace)/learning')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
});
