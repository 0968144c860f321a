import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { StudyPlan } from '@/lib/assessment/client';

interface PlanStepProps {
  plan: StudyPlan;
  onOpen: () => void;
  onShowReport: () => void;
}

/** The end of a check-up: a learning path made for it. */
export function PlanStep({ plan: { name, modules }, onOpen, onShowReport }: PlanStepProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <>
      <Card style={styles.card}>
        <View style={[styles.circle, { backgroundColor: colors.successSoft }]}>
          <Icon name="checkCircle" size={36} color={colors.success} />
        </View>
        <Text kind="title" centered>
          {t('assessment.plan_done_title')}
        </Text>
        <Text color="textSecondary" centered>
          {name || t('assessment.plan_exists')}
        </Text>
        {modules !== undefined && (
          <Text kind="note" color="textSecondary">
            {t('assessment.plan_modules', { count: modules })}
          </Text>
        )}
      </Card>
      <Button label={t('assessment.enter_plan')} onPress={onOpen} />
      <Button kind="outlined" label={t('assessment.back_report')} onPress={onShowReport} />
    </>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', paddingVertical: spacing.xl },
  circle: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
});
