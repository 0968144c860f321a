import type { AuthStatus } from '@/lib/session';

import { pickReportAnchor, type AssignmentGroups } from './assignments';
import type { TeacherClass } from './client';

/** The grade and the subject of a teacher's new papers, where all their classes agree on one. */
export function paperPrefill(
  classes: readonly TeacherClass[],
  user: Pick<AuthStatus, 'user_id' | 'username'> | null,
): { grade?: string; subject?: string } {
  const isMe = (teacher: TeacherClass['teachers'][number]) =>
    (teacher.user_id !== '' && teacher.user_id === String(user?.user_id ?? '')) ||
    (teacher.username !== '' && teacher.username === user?.username);
  const grade = onlyOne(classes.map((row) => row.grade));
  const subject = onlyOne(classes.map(({ teachers }) => teachers.find(isMe)?.subject ?? ''));
  return { ...(grade && { grade }), ...(subject && { subject }) };
}

function onlyOne(names: string[]): string | undefined {
  const [one, ...others] = new Set(names.filter(Boolean));
  return others.length ? undefined : one;
}

/** What the report on the paper that was given last has to be told. */
export function latestReport({ byKind, examGroups }: AssignmentGroups, classes: readonly TeacherClass[]) {
  const [latest] = examGroups;
  if (!latest) return null;
  const { paper_id, title, class_ids, manual_count } = latest;
  const { assignmentId, classId } = pickReportAnchor(
    byKind.exam.filter(({ resource_ref }) => resource_ref === paper_id),
  );
  const known = classes.find(({ id }) => id === classId);
  return {
    paper_id,
    assignment_id: String(assignmentId ?? ''),
    title: title || paper_id,
    cls: known?.display ?? String(classId ?? ''),
    nclasses: String(class_ids.length),
    manual: String(manual_count),
  };
}
