import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation, type Translate } from '@/i18n';
import { canAbandon } from '@/lib/assessment/checkUp';
import type { AssessmentSummary } from '@/lib/assessment/client';
import { useAbandon, useCheckUps } from '@/lib/assessment/queries';
import { dialog } from '@/lib/dialog';
import { RequestError } from '@/lib/http';
import { readTime } from '@/lib/time';

/** A person's check-ups. One that isn't graded yet goes on where it stopped, or is given up. */
export default function AssessmentListScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const checkUps = useCheckUps();
  const { mutateAsync: abandon } = useAbandon();
  const open = (sessionId: string) =>
    router.navigate({ pathname: '/assessment/[sessionId]', params: { sessionId } });

  const askToAbandon = (id: string) =>
    void dialog.confirm({
      title: t('assessment.delete_confirm'),
      message: t('assessment.delete_confirm_body'),
      cancelText: t('assessment.keep'),
      confirmText: t('assessment.delete'),
      destructive: true,
      action: () => abandon(id).catch(ignoreGone),
      explain: (error) => t(statusOf(error) === 405 ? 'assessment.deleted_locked' : 'common.delete_failed'),
    });

  return (
    <Screen title={t('assessment.title')}>
      <List
        query={checkUps}
        items={checkUps.data}
        keyOf={({ id }) => id}
        failure={t('common.load_failed')}
        header={
          checkUps.data?.length ? (
            <Button icon="sparkles" label={t('assessment.new_btn')} onPress={() => open('new')} />
          ) : null
        }
        empty={
          <EmptyState
            icon="sparkles"
            text={t('assessment.empty')}
            hint={t('assessment.empty_hint')}
            actionLabel={t('assessment.new_btn')}
            onAction={() => open('new')}
          />
        }
        renderItem={(checkUp) => (
          <View style={styles.row}>
            <View style={styles.card}>
              <ListCard
                title={[checkUp.subject, checkUp.grade].filter(Boolean).join(' · ')}
                subtitle={stateOf(t, checkUp)}
                right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
                onPress={() => open(checkUp.id)}
              >
                <Text kind="note" color="primary">
                  {nextStepOf(t, checkUp)}
                </Text>
              </ListCard>
            </View>
            {canAbandon(checkUp.stage) && (
              <IconButton
                icon="trash"
                label={`${t('assessment.delete')}: ${checkUp.subject}`}
                onPress={() => askToAbandon(checkUp.id)}
              />
            )}
          </View>
        )}
      />
    </Screen>
  );
}

const statusOf = (error: unknown) => (error instanceof RequestError ? error.status : 0);

/** It may have been given up elsewhere. */
function ignoreGone(error: unknown) {
  if (statusOf(error) !== 404) throw error;
}

function stateOf(t: Translate, { stage, rating, score, total, created_at }: AssessmentSummary): string {
  const date = readTime(created_at);
  const day = date ? `${date.getMonth() + 1}/${date.getDate()}` : '';
  if (stage === 'interviewing') return [t('assessment.in_progress'), day].filter(Boolean).join(' · ');
  if (!rating) return day;
  return `${t(`assessment.rating_${rating}`, rating)} · ${score ?? '-'}/${total ?? '-'}`;
}

function nextStepOf(t: Translate, { stage, mastery_path_id }: AssessmentSummary): string {
  if (mastery_path_id) return t('assessment.plan_exists');
  return t(canAbandon(stage) ? 'assessment.resume' : 'assessment.view_report');
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  card: { flex: 1 },
});
