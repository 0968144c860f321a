import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Icon, type IconName } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { isUnderReview } from '@/lib/questions/bank';
import type { QuestionEntry } from '@/lib/questions/client';
import { difficultyLabel, sourceLabel, trendLabel, typeLabel } from '@/lib/questions/labels';
import type { Tone } from '@/lib/tone';

const difficulties: Partial<Record<string, Tone>> = { easy: 'good', hard: 'bad' };
const trends: Partial<Record<string, ColorName>> = { improved: 'successText', declined: 'dangerText' };
const sourceIcons: Partial<Record<string, IconName>> = {
  quiz: 'checkSquare',
  focus_check: 'target',
  qualitative: 'helpCircle',
  keen_question: 'sparkles',
  mastery_path: 'target',
  partner_chat: 'user',
  book: 'bookOpen',
  immersive_reading: 'bookOpen',
  import: 'fileText',
  ai_assessment: 'target',
};

interface QuestionTagsProps {
  entry: QuestionEntry;
  disabled: boolean;
  /** Takes the question out of a set. Missing while it can't. */
  onUnfile?: (categoryId: number) => void;
}

/** What kind of question it is, how it went, and the sets that it is in. */
export function QuestionTags({ entry, disabled, onUnfile }: QuestionTagsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { is_correct, difficulty, question_type, source, score_trend, resolved, categories } = entry;
  return (
    <View style={styles.tags}>
      <Badge
        label={t(is_correct ? 'questions.correct' : 'questions.wrong')}
        tone={is_correct ? 'good' : 'bad'}
      />
      <Badge
        label={difficultyLabel(t, difficulty || 'medium')}
        tone={difficulties[difficulty] ?? 'warning'}
      />
      {question_type ? <Badge label={typeLabel(t, question_type)} tone="quiet" /> : null}
      {source ? (
        <Badge label={sourceLabel(t, source)} tone="quiet" icon={sourceIcons[source] ?? 'clipboard'} />
      ) : null}
      {score_trend && score_trend !== 'new' ? (
        <Text kind="caption" strong color={trends[score_trend] ?? 'textSecondary'}>
          {trendLabel(t, score_trend)}
        </Text>
      ) : null}
      {isUnderReview(entry) && (
        <Badge
          label={t(resolved ? 'questions.resolved' : 'questions.needs_review')}
          tone={resolved ? 'good' : 'warning'}
        />
      )}
      {categories.map(({ id, name }) => (
        <View key={id} style={styles.set}>
          <Icon name="folder" size={13} color={colors.primary} />
          <Text numberOfLines={1} kind="caption" strong color="primary" style={styles.name}>
            {name}
          </Text>
          <IconButton
            icon="x"
            label={t('questions.unfile', { name })}
            size={13}
            disabled={disabled || !onUnfile}
            onPress={() => onUnfile?.(id)}
            style={[styles.remove, !onUnfile && styles.hidden]}
          />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // The corner is free for the mark of a selected question.
  tags: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, paddingRight: 28 },
  set: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  name: { flexShrink: 1 },
  // A target of 44 points that takes less room than it has.
  remove: { margin: -12 },
  // Keeps its place, so that nothing moves when selecting begins.
  hidden: { opacity: 0 },
});
