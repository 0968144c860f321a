import { useRouter } from 'expo-router';
import { ActivityIndicator } from 'react-native';

import { Forbidden, ReloadFailure } from '@/components/frame/Loaded';
import { MenuLink } from '@/components/frame/MenuLink';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useKeptPlace } from '@/components/frame/useKeptPlace';
import { Materials } from '@/components/teacher/Materials';
import { PendingPapers } from '@/components/teacher/PendingPapers';
import { MenuSection } from '@/components/ui/Menu';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { errorText, isForbidden } from '@/lib/http';
import { together } from '@/lib/query';
import { useAuth } from '@/lib/session';
import { useClasses, useStudents } from '@/lib/teacher/classes/queries';
import { ASSIGN_KIND_ORDER, groupAssignmentsByKind, pendingTodoBar } from '@/lib/teacher/giving/assignments';
import { latestReport, paperPrefill } from '@/lib/teacher/giving/papers';
import { useAssignments } from '@/lib/teacher/giving/queries';
import { usePendingPapers, useReportOverview } from '@/lib/teacher/reports/queries';

/** Where a teacher begins: what waits, what there is to teach with, and who is taught. */
export default function TeacherHomeScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const { status } = useAuth();
  const classes = useClasses();
  const students = useStudents();
  const today = useReportOverview({ days: 1, maxAge: 0 });
  const assignments = useAssignments();
  const lists = together(students, classes, assignments, today);

  const groups = groupAssignmentsByKind(assignments.data ?? []);
  const { byKind, examGroups } = groups;
  const pending = usePendingPapers(examGroups.map(({ paper_id }) => paper_id));
  const owing = students.data?.filter(({ pending_exam_count }) => pending_exam_count > 0).length ?? 0;
  const todo = pendingTodoBar(examGroups, owing);
  const params = latestReport(groups, classes.data ?? []);
  const owed = todo && params ? (pending ?? todo.papers) : 0;
  const isKnown = assignments.data && students.data;
  const waiting = useKeptPlace(
    'lumitrove.papers_owed',
    { count: isKnown ? owed : undefined, error: lists.error },
    (papers) => (
      <PendingPapers
        papers={papers}
        students={owing}
        onPress={() => params && router.navigate({ pathname: '/(modal)/teacher/reports/exam', params })}
      />
    ),
  );

  const n = students.data?.length;
  const active = today.data?.filter(({ active_days }) => active_days > 0).length;
  const countOf = (kind: (typeof ASSIGN_KIND_ORDER)[number]) =>
    `${t(`teacher.tab_${kind}`)} ${kind === 'exam' ? examGroups.length : byKind[kind].length}`;
  const roster = [n !== undefined && t('teacher.n_students', { n }), classes.data?.[0]?.display];

  if (isForbidden(lists.error)) {
    return (
      <ScrollScreen title={t('teacher.center')}>
        <Forbidden reason={errorText(t, lists.error)} />
      </ScrollScreen>
    );
  }
  return (
    <ScrollScreen title={t('teacher.center')} onRefresh={lists.refetch}>
      <ReloadFailure query={{ ...lists, data: true }} />
      {waiting}
      <Materials paper={paperPrefill(classes.data ?? [], status)} />
      <MenuSection title={t('teacher.my_classes')}>
        <MenuLink
          icon="users"
          label={t('teacher.students')}
          subtitle={roster.filter(Boolean).join(' · ')}
          href="/(modal)/teacher/students"
        />
        <MenuLink
          icon="send"
          label={t('teacher.assignments_record')}
          subtitle={assignments.data && ASSIGN_KIND_ORDER.map(countOf).join(' · ')}
          href="/(modal)/teacher/assignments"
        />
        <MenuLink
          icon="clipboardList"
          label={t('teacher.reports')}
          subtitle={
            active === undefined || n === undefined
              ? undefined
              : t('teacher.active_today_n', { n: active, total: n })
          }
          href="/(modal)/teacher/reports"
        />
      </MenuSection>
      {students.isLoading && <ActivityIndicator color={colors.primary} />}
    </ScrollScreen>
  );
}
