import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Stat } from '@/components/ui/figures/Stat';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { PracticeSummary } from '@/lib/questions/practiceClient';
import { usePracticeSummary } from '@/lib/questions/queries';
import { dayText, readTime } from '@/lib/time';

export default function PracticeHomeScreen() {
  const { t } = useTranslation();
  const summary = usePracticeSummary();
  return (
    <ScrollScreen title={t('practice.title')} onRefresh={summary.refetch}>
      <Loaded query={summary} message={t('common.loading')}>
        {(today) => <Today {...today} />}
      </Loaded>
    </ScrollScreen>
  );
}

function Today({ due, overdue, reviewed_today, total, next_due_at }: PracticeSummary) {
  const { t } = useTranslation();
  const router = useRouter();
  const next = readTime(next_due_at);
  return (
    <>
      <Card>
        <View style={styles.due}>
          <Text color="textSecondary">{t('practice.due')}</Text>
          <Text size={48} strong color="primary">
            {due}
          </Text>
          {due > 0 && overdue > 0 && (
            <Text kind="note" color="warningText">
              {t('practice.overdue_within', { n: overdue })}
            </Text>
          )}
        </View>
        <View style={styles.stats}>
          <Stat value={reviewed_today} label={t('practice.reviewed_today')} />
          <Stat value={Math.max(0, total - due)} label={t('practice.scheduled')} />
        </View>
      </Card>
      <Button
        label={t(due > 0 ? 'practice.start' : 'practice.caught_up')}
        disabled={due === 0}
        onPress={() => router.navigate('/questions/session')}
      />
      {due === 0 && next && (
        <Text color="textSecondary" centered>
          {t('practice.next_review', { date: dayText(next) })}
        </Text>
      )}
      <Text kind="note" color="textSecondary" centered>
        {t('practice.schedule_hint')}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  due: { alignItems: 'center', gap: spacing.xs },
  stats: { flexDirection: 'row' },
});
