import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Card } from '@/components/ui/Card';
import { useTranslation } from '@/i18n';
import { useExamTask } from '@/lib/homework/queries';
import type { StudentExamResult } from '@/lib/homework/result';

import { QuestionReview } from './QuestionReview';
import { ScoreCard } from './ScoreCard';

/** The marks of a paper, and every question with what was right. */
export function GradedPaper({ id, result }: { id: number; result: StudentExamResult }) {
  const { t } = useTranslation();
  const { data: task } = useExamTask(id);
  return (
    <ScrollScreen title={t('dom_hw.result_title')} subtitle={task?.title && `《${task.title}》`}>
      <ScoreCard result={result} startedTs={task?.startedTs ?? null} />
      {result.perQuestion.length > 0 && (
        <Card title={t('dom_hw.result_per_question')}>
          <QuestionReview id={id} task={task} rows={result.perQuestion} />
        </Card>
      )}
    </ScrollScreen>
  );
}
