import { useRouter } from 'expo-router';
import type { ReactElement } from 'react';

import { List } from '@/components/frame/List';
import { EmptyState } from '@/components/ui/EmptyState';
import { useTranslation } from '@/i18n';
import { useExams } from '@/lib/exams/queries';
import type { AssignKind } from '@/lib/teacher/giving/assignments';
import type { AssignItem } from '@/lib/teacher/giving/giveOut';
import { useTeacherResources } from '@/lib/teacher/giving/queries';
import { resourceSubtitle } from '@/lib/teacher/giving/resources';
import { formatRelative, useNow } from '@/lib/time';

import { ItemRow } from './ItemRow';

interface ItemListProps {
  header: ReactElement;
  chosen: readonly AssignItem[];
  onToggle: (item: AssignItem) => void;
}

/** The teacher's own papers. */
export function PaperList({ header, chosen, onToggle }: ItemListProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const now = useNow();
  const papers = useExams(100);
  return (
    <List
      query={papers}
      items={papers.data?.items}
      keyOf={({ paper_id }) => paper_id}
      header={header}
      empty={
        <EmptyState
          icon="fileText"
          text={t('teacher.no_resources')}
          hint={t('teacher.no_exams_hint')}
          actionLabel={t('teacher.go_exams')}
          onAction={() => router.navigate('/exams')}
        />
      }
      renderItem={({ paper_id: ref, title: name, status, created_at }) => {
        const title = name || ref;
        return (
          <ItemRow
            title={title}
            detail={formatRelative(t, created_at, now)}
            state={t(`exam.status.${status}`, t('exam.status.generating'))}
            isReady={status === 'ready'}
            isChosen={isIn(chosen, 'exam', ref)}
            onToggle={() => onToggle({ kind: 'exam', ref, title })}
          />
        );
      }}
    />
  );
}

/** The teacher's study plans, knowledge bases or books. */
export function ResourceList({
  kind,
  header,
  chosen,
  onToggle,
}: ItemListProps & { kind: Exclude<AssignKind, 'exam'> }) {
  const { t } = useTranslation();
  const resources = useTeacherResources();
  return (
    <List
      query={resources}
      items={resources.data?.[kind]}
      keyOf={({ ref }) => ref}
      header={header}
      empty={
        <EmptyState icon="folder" text={t('teacher.no_resources')} hint={t('teacher.no_resources_hint')} />
      }
      renderItem={(item) => {
        const { ref, title, ready, assignedCount: n } = item;
        return (
          <ItemRow
            title={title}
            detail={[resourceSubtitle(t, item), n > 0 && t('teacher.assigned_n', { n })]
              .filter(Boolean)
              .join(' · ')}
            state={ready ? undefined : t('teacher.not_ready')}
            isReady={ready}
            isChosen={isIn(chosen, kind, ref)}
            onToggle={() => onToggle({ kind, ref, title })}
          />
        );
      }}
    />
  );
}

const isIn = (chosen: readonly AssignItem[], kind: AssignKind, ref: string) =>
  chosen.some((item) => item.kind === kind && item.ref === ref);
