import { useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { Badge, type BadgeTone } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';
import { useTranslation, type Translate } from '@/i18n';
import type { ExamPaper } from '@/lib/exams/client';
import { useExams } from '@/lib/exams/queries';
import { isForbidden } from '@/lib/http';
import { readTime, shortDayText } from '@/lib/time';

const tones: Partial<Record<string, BadgeTone>> = {
  draft: { color: '#7C3AED', background: '#EFEAFD' },
  failed: 'bad',
  generating: 'warning',
};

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
        renderItem={(paper) => (
          <ListCard
            title={paper.title || t('exam.title')}
            subtitle={originOf(t, paper)}
            right={
              <Badge
                label={t(`exam.status.${paper.status}`, t('exam.status.generating'))}
                tone={tones[paper.status] ?? 'good'}
              />
            }
            onPress={() =>
              router.navigate({
                pathname: paper.status === 'draft' ? '/exams/editor/[paperId]' : '/exams/[paperId]',
                params: { paperId: paper.paper_id },
              })
            }
          />
        )}
      />
    </Screen>
  );
}

function originOf(t: Translate, { created_at, parent_paper_id }: ExamPaper): string {
  const day = readTime(created_at);
  return [day && shortDayText(day), parent_paper_id && t('exam.regenerate_badge')]
    .filter(Boolean)
    .join(' · ');
}
