import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Badge } from '@/components/ui/figures/Badge';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { ExamAnswerMap, StudentExamQuestion } from '@/lib/homework/tasks';

interface SubmitSheetProps {
  questions: readonly StudentExamQuestion[];
  answers: ExamAnswerMap;
  onClose: () => void;
  onSubmit: () => void;
}

/** The last look before a paper is handed in: what is still blank. */
export function SubmitSheet({ questions, answers, onClose, onSubmit }: SubmitSheetProps) {
  const { t } = useTranslation();
  const blank = questions.filter(({ qid }) => !answers[qid]);
  const numbers = blank.map(({ no }) => no).join(t('dom_hw.take_list_sep'));
  return (
    <BottomSheet
      visible
      title={t('dom_hw.take_sheet_title')}
      onClose={onClose}
      footer={
        <View style={styles.foot}>
          <View style={styles.buttons}>
            <Button kind="quiet" label={t('dom_hw.take_continue')} onPress={onClose} style={styles.grow} />
            <Button label={t('dom_hw.take_confirm_submit')} onPress={onSubmit} style={styles.grow} />
          </View>
          <Text kind="note" color="textSecondary" centered>
            {t('dom_hw.take_submit_note')}
          </Text>
        </View>
      }
    >
      <View style={styles.body}>
        <Text>
          {blank.length
            ? t('dom_hw.take_unanswered_line', { n: blank.length, list: numbers })
            : t('dom_hw.take_unanswered_none')}
        </Text>
        <Kind objective questions={questions} answers={answers} />
        <Kind objective={false} questions={questions} answers={answers} />
      </View>
    </BottomSheet>
  );
}

/** How far the questions are that are marked by a key, or those that are answered in own words. */
function Kind({
  objective,
  questions,
  answers,
}: Pick<SubmitSheetProps, 'questions' | 'answers'> & { objective: boolean }) {
  const { t } = useTranslation();
  const own = questions.filter((question) => question.objective === objective);
  const answered = own.filter(({ qid }) => answers[qid]).length;
  const unanswered = own.length - answered;
  return (
    <View style={styles.row}>
      <Text style={styles.grow}>
        {t(objective ? 'dom_hw.take_objective_line' : 'dom_hw.take_subjective_line', { n: own.length })}
      </Text>
      <Badge
        icon={unanswered === 0 && own.length > 0 ? 'check' : undefined}
        label={
          unanswered
            ? t('dom_hw.take_line_partial', { answered, unanswered })
            : t('dom_hw.take_line_all_answered')
        }
        tone={unanswered ? 'bad' : 'good'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  grow: { flex: 1 },
  foot: { gap: spacing.sm, paddingTop: spacing.base },
  buttons: { flexDirection: 'row', gap: spacing.md },
});
