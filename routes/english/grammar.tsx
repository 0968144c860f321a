import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';

import { TopicCard } from '@/components/english/grammar/TopicCard';
import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { useKeptPlace } from '@/components/frame/useKeptPlace';
import { EmptyView } from '@/components/ui/EmptyView';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useEnglishStats, useGrammarTopics } from '@/lib/english/queries';

/** The grammar topics, and what of them is due for review today. */
export default function EnglishGrammarScreen() {
  const { t } = useTranslation();
  const topics = useGrammarTopics();
  const { data: stats, error, refetch: recount } = useEnglishStats();
  const due = { count: stats && (stats.grammar?.due.review_due ?? 0), error };
  const review = useKeptPlace('lumitrove.due_grammar', due, (count) => <ReviewCard count={count} />);

  function refetch() {
    void recount();
    return topics.refetch();
  }

  return (
    <Screen title={t('english.grammar.title')}>
      <List
        query={{ ...topics, refetch }}
        items={topics.data}
        keyOf={({ id }) => id}
        loadingText={t('common.loading')}
        header={review}
        empty={<EmptyView icon="bookOpen" message={t('english.grammar.empty')} />}
        renderItem={(topic) => <TopicCard topic={topic} />}
      />
    </Screen>
  );
}

function ReviewCard({ count }: { count: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  return (
    <Pressable
      role="button"
      onPress={() => router.navigate('/english/grammar/review')}
      style={[styles.review, { backgroundColor: colors.primary }]}
    >
      <Icon name="refresh" color="#FFF" />
      <Text strong color="white" style={styles.text}>
        {t('english.grammar.review_due_card', { count })}
      </Text>
      <Icon name="chevronRight" size={18} color="#FFF" />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  review: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.base,
    borderRadius: borderRadius.base,
  },
  text: { flex: 1 },
});
