import { useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { Badge } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';
import { useTranslation } from '@/i18n';
import type { ExamPaper } from '@/lib/exams/client';
import { useExams } from '@/lib/exams/queries';
import { isForbidden } from '@/lib/http';
import { readTime } from '@/lib/time';

/** A draft opens where it is reviewed, any other paper where it can be printed. */
export default function ExamListScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const papers = useExams();
  const startPaper = () => router.navigate('/exams/new');

  return (
    <Screen title={t('exam.title')}>
      <List
        query={papers}
        items={papers.data?.items}
        keyOf={({ paper_id }) => paper_id}
        failure={t(isForbidden(papers.error) ? 'exam.forbidden' : 'exam.load_failed')}
        header={
          papers.isPending || papers.data?.items.length === 0 ? null : (
            <Button kind="outlined" icon="plus" label={t('exam.new_btn')} onPress={startPaper} />
          )
        }
        empty={
          <EmptyState
            icon="fileText"
            text={t('exam.empty')}
            hint={t('exam.empty_hint')}
            actionLabel={t('exam.new_btn')}
            onAction={startPaper}
          />
        }
        renderItem={({ paper_id: paperId, title, status, created_at, parent_paper_id }) => (
          <ListCard
            title={title || t('exam.title')}
            subtitle={[dateText(created_at), parent_paper_id && t('exam.regenerate_badge')]
              .filter(Boolean)
              .join(' · ')}
            right={<StatusBadge status={status} />}
            onPress={() =>
              router.navigate({
                pathname: status === 'draft' ? '/exams/editor/[paperId]' : '/exams/[paperId]',
                params: { paperId },
              })
            }
          />
        )}
      />
    </Screen>
  );
}

const ready = { color: '#10B981', background: '#E8F8ED' };
const statusLooks = new Map([
  ['draft', { color: '#8B5CF6', background: '#EFEAFD' }],
  ['failed', { color: '#FF3B30', background: '#FDECEC' }],
  ['generating', { color: '#FF9F0A', background: '#FFF4E5' }],
]);

function StatusBadge({ status }: Pick<ExamPaper, 'status'>) {
  const { t } = useTranslation();
  const label = t(`exam.status.${status}`, t('exam.status.generating'));
  return <Badge label={label} {...(statusLooks.get(status) ?? ready)} />;
}

/** A local date, without leading zeros. */
function dateText(seconds: number | undefined): string {
  const date = readTime(seconds);
  return date ? [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('-') : '';
}
