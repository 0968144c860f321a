import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { EmptyView } from '@/components/ui/EmptyView';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { EnglishStats } from '@/lib/english/client';

import { PyramidCard } from './PyramidCard';
import { TodayStat } from './TodayStat';

/** How the words stand. */
export function WordStats({ stats: { stages, due, today } }: { stats: EnglishStats }) {
  const { t } = useTranslation();
  const { first_tests, reviews, reviews_ok, quiz_cleared } = today;
  return (
    <>
      <PyramidCard stages={stages} rule={t('english.stats.stable_rule')} />
      {due.review_backlog > 0 && (
        <Card>
          <Text color="warningText">{t('english.stats.review_backlog', { n: due.review_backlog })}</Text>
        </Card>
      )}
      <Card title={t('english.stats.today')}>
        <View style={styles.row}>
          <TodayStat icon="bookOpen" label={t('english.stats.new_count', { count: first_tests })} />
          <TodayStat
            icon="refresh"
            label={t('english.stats.review_count', { count: reviews, ok: reviews_ok })}
          />
          <TodayStat icon="checkCircle" label={t('english.stats.quiz_count', { count: quiz_cleared })} />
        </View>
      </Card>
    </>
  );
}

/** How the grammar stands. */
export function GrammarStats({ stats: { grammar } }: { stats: EnglishStats }) {
  const { t } = useTranslation();
  const router = useRouter();
  if (!grammar || grammar.totals.items === 0) {
    return <EmptyView icon="clipboardList" message={t('english.stats.g_empty')} />;
  }
  const { totals, stages, due, today } = grammar;
  return (
    <>
      {due.review_due > 0 && (
        <Card title={t('english.stats.due_now', { count: due.review_due })}>
          <Button
            icon="refresh"
            label={t('english.stats.g_goto')}
            onPress={() => router.navigate('/english/grammar/review')}
          />
        </Card>
      )}
      <PyramidCard stages={stages} rule={t('english.stats.g_stable_rule')} />
      <Card title={t('english.stats.today')}>
        <View style={styles.row}>
          <TodayStat
            icon="pencil"
            label={t('english.stats.g_practiced', { count: today.attempts, ok: today.ok })}
          />
          <TodayStat
            icon="refresh"
            label={t('english.stats.g_of_reviews', { count: today.reviews, ok: today.reviews_ok })}
          />
        </View>
        <Text kind="note" color="textSecondary" centered>
          {t('english.stats.g_total_items', { count: totals.items })}
          {' · '}
          {t('english.stats.g_topics', { count: totals.topics_touched })}
        </Text>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: spacing.sm } });
