import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Icon } from '@/components/ui/Icon';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { CheckUp } from '@/lib/assessment/checkUp';
import type { AssessmentProfile } from '@/lib/assessment/client';
import type { Tone } from '@/lib/tone';

interface ProfileStepProps {
  checkUp: CheckUp;
  profile: AssessmentProfile;
  isBusy: boolean;
  onGenerate: () => void;
  onContinue: () => void;
}

/** What the tutor takes the learner for. The exam is made from it. */
export function ProfileStep({ checkUp, profile, isBusy, onGenerate, onContinue }: ProfileStepProps) {
  const { t } = useTranslation();
  const { subject, grade, turns, exam } = checkUp;
  const { level_guess, strengths, gaps, insights } = profile;
  return (
    <>
      <Card
        title={[subject, grade].filter(Boolean).join(' · ')}
        hint={t('assessment.profile_from', { n: turns.length })}
      >
        {level_guess ? <IconNote icon="target" color="primary" text={level_guess} /> : null}
      </Card>
      {strengths.length > 0 && (
        <Card title={t('assessment.strengths')}>
          <Words words={strengths} tone="good" />
        </Card>
      )}
      {gaps.length > 0 && (
        <Card title={t('assessment.gaps')} hint={t('assessment.gaps_pending')}>
          <Words words={gaps} tone="warning" />
        </Card>
      )}
      {insights.length > 0 && (
        <Card title={t('assessment.insights')}>
          {insights.map((insight) => (
            <IconNote key={insight} icon="sparkles" text={insight} />
          ))}
        </Card>
      )}
      <IconNote icon="helpCircle" text={t('assessment.profile_disclaimer')} />
      {exam ? (
        <Button label={t('assessment.continue_answering')} onPress={onContinue} />
      ) : isBusy ? (
        <ExamProgress />
      ) : (
        <Button label={t('assessment.generate_exam')} onPress={onGenerate} />
      )}
    </>
  );
}

function Words({ words, tone }: { words: readonly string[]; tone: Tone }) {
  return (
    <View style={styles.words}>
      {words.map((word) => (
        <Badge key={word} label={word} tone={tone} />
      ))}
    </View>
  );
}

const stages = [
  'assessment.generating_plan',
  'assessment.generating_items',
  'assessment.generating_blind',
] as const;

/** The server doesn't tell how far it is, so this goes by how long it usually takes. */
function ExamProgress() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [tick, setTick] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => setTick((count) => count + 1), 7000);
    return () => clearInterval(timer);
  }, []);

  const active = Math.min(tick, 2);
  return (
    <Card>
      {stages.map((stage, index) => {
        const look =
          index < active
            ? { icon: 'checkCircle' as const, color: colors.success }
            : index === active
              ? { icon: 'clock' as const, color: colors.primary }
              : { icon: 'circle' as const, color: colors.textMuted };
        return (
          <View key={stage} style={styles.stage}>
            <Icon name={look.icon} size={18} color={look.color} />
            <Text strong={index === active} color={index > active ? 'textSecondary' : 'text'}>
              {t(stage)}
            </Text>
          </View>
        );
      })}
      <Meter percent={Math.min(15 + 30 * tick, 95)} color={colors.primary} />
    </Card>
  );
}

const styles = StyleSheet.create({
  words: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  stage: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
