import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ColorGround } from '@/components/ui/ColorGround';
import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { FoldingCard } from '@/components/ui/Folding';
import { Icon } from '@/components/ui/Icon';
import { ListNotice } from '@/components/ui/ListNotice';
import { Span, Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { CheckUp } from '@/lib/assessment/checkUp';
import type { AssessmentGrade, GradedAnswer, Tally } from '@/lib/assessment/client';
import { checkUpErrorText } from '@/lib/assessment/conflicts';
import type { useNarrative } from '@/lib/assessment/queries';

interface ReportStepProps {
  checkUp: CheckUp;
  result: AssessmentGrade;
  narrative: ReturnType<typeof useNarrative>;
  isBusy: boolean;
  onMakePlan: () => void;
  onShowPlan: () => void;
  onLeave: () => void;
}

/** How the exam went, what the AI says to it, and the way on to a study plan. */
export function ReportStep(props: ReportStepProps) {
  const { checkUp, result, narrative, isBusy, onMakePlan, onShowPlan, onLeave } = props;
  const { t } = useTranslation();
  const missed = result.results.filter(({ earned }) => !earned);

  return (
    <>
      <Score result={result} dropped={checkUp.dropped} />
      <Tiers tiers={result.per_tier} />
      {result.per_kp.length > 0 && <Points points={result.per_kp} />}
      <Card title={t('assessment.narrative')}>
        {narrative.text ? (
          <>
            <MathContent content={narrative.text} fontSize={14} />
            <Text kind="caption" color="textSecondary">
              {t('chat.ai_notice')}
            </Text>
          </>
        ) : narrative.error && !narrative.isWriting ? (
          <ListNotice text={checkUpErrorText(t, narrative.error)} onRetry={narrative.retry} />
        ) : (
          <Text kind="note" color="textSecondary">
            {t('assessment.generating')}
          </Text>
        )}
      </Card>
      {missed.length > 0 && <Missed answers={missed} />}
      {checkUp.plan ? (
        <Button label={t('assessment.enter_plan')} onPress={onShowPlan} />
      ) : (
        <>
          <Button
            label={t(isBusy ? 'assessment.plan_creating' : 'assessment.plan_btn')}
            disabled={isBusy || narrative.isWriting}
            onPress={onMakePlan}
          />
          <Button kind="quiet" label={t('assessment.save_later')} disabled={isBusy} onPress={onLeave} />
        </>
      )}
    </>
  );
}

function Score({ result, dropped }: { result: AssessmentGrade; dropped: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <ColorGround style={styles.score}>
      <Text kind="note" color="white">
        {t('assessment.overall_rating')}
      </Text>
      <View style={styles.row}>
        <Text size={36} strong color="white" style={styles.grow}>
          {result.score}
          <Span kind="heading"> / {result.total}</Span>
        </Text>
        <Badge
          icon="star"
          label={t(`assessment.rating_${result.rating}`, result.rating)}
          tone={{ color: colors.infoText, background: '#FFF' }}
        />
      </View>
      {dropped > 0 && (
        <Text kind="note" color="white">
          {t('assessment.dropped_note', { count: dropped })}
        </Text>
      )}
    </ColorGround>
  );
}

function Tiers({ tiers }: { tiers: Record<string, Tally | undefined> }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Card title={t('assessment.per_tier')}>
      {(['basic', 'intermediate', 'advanced'] as const).map((tier) => {
        const tally = tiers[tier];
        if (!tally) return null;
        const percent = tally.total > 0 ? (tally.correct / tally.total) * 100 : 0;
        const isGood = percent >= 70;
        return (
          <View key={tier} style={styles.tier}>
            <Line
              label={`${t(`assessment.tier_${tier}`)} ×${tally.total}`}
              tally={tally}
              color={isGood ? 'successText' : percent >= 40 ? 'text' : 'warningText'}
            />
            <Meter percent={percent} color={isGood ? colors.success : colors.primary} />
          </View>
        );
      })}
    </Card>
  );
}

function Points({ points }: { points: AssessmentGrade['per_kp'] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Card title={t('assessment.kp_table')}>
      {points.map(([name, tally]) => {
        const look =
          tally.correct === tally.total
            ? { icon: 'checkCircle' as const, color: colors.success }
            : tally.correct === 0
              ? { icon: 'xCircle' as const, color: colors.error }
              : { icon: 'minus' as const, color: colors.warning };
        return (
          <Line
            key={name}
            sign={<Icon name={look.icon} size={18} color={look.color} />}
            label={name}
            tally={tally}
          />
        );
      })}
    </Card>
  );
}

interface LineProps {
  sign?: ReactNode;
  label: string;
  tally: Tally;
  color?: 'text' | 'successText' | 'warningText';
}

function Line({ sign, label, tally, color }: LineProps) {
  return (
    <View style={styles.row}>
      {sign}
      <Text style={styles.grow}>{label}</Text>
      <Text strong color={color}>{`${tally.correct}/${tally.total}`}</Text>
    </View>
  );
}

function Missed({ answers }: { answers: readonly GradedAnswer[] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const words = new Map([
    ['', '—'],
    ['true', t('assessment.exam_true')],
    ['false', t('assessment.exam_false')],
  ]);
  const read = (answer: string) => words.get(answer) ?? answer;
  return (
    <FoldingCard
      title={t('assessment.wrong_review', { count: answers.length })}
      isOpen={isOpen}
      onToggle={() => setOpen(!isOpen)}
    >
      {answers.map(({ id, stem, user_answer, correct_answer, invalid, explanation }) => (
        <View key={id} style={[styles.missed, { borderColor: colors.borderStrong }]}>
          <MathContent content={stem} fontSize={14} />
          <Text kind="note">
            <Span color="dangerText">{`${t('assessment.your_answer')} ${read(user_answer)}`}</Span>
            {' · '}
            <Span color="successText">{`${t('assessment.correct_answer')} ${read(correct_answer)}`}</Span>
          </Text>
          {invalid && (
            <Text kind="note" color="warningText">
              {t('assessment.invalid_answer')}
            </Text>
          )}
          <MathContent content={explanation} fontSize={13} color={colors.textSecondary} />
        </View>
      ))}
    </FoldingCard>
  );
}

const styles = StyleSheet.create({
  score: { gap: spacing.xs, padding: spacing.lg, borderRadius: borderRadius.base, ...shadows.card },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  tier: { gap: spacing.xs },
  missed: { gap: spacing.xs, paddingTop: spacing.md, borderTopWidth: 1 },
});
