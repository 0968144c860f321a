import { list, number, record, requestJson, segment, send, text, type Json } from '@/lib/http';

/** In the order in which they are shown. */
export const ASSIGN_KIND_ORDER = ['exam', 'mastery', 'kb', 'book'] as const;
export type AssignKind = (typeof ASSIGN_KIND_ORDER)[number];

/** What one student was given, also where it went to a whole class. */
export interface AssignmentRow {
  id: number;
  /** An `AssignKind`, or one that this app doesn't know. */
  kind: string;
  /** Of a paper, its id. */
  resource_ref: string;
  title: string;
  student_user_id: string;
  status: string;
  /** In seconds. */
  created_at: number;
  /** Of a paper: see `parseExamRecord`. */
  record: Json;
}

/** What is noted with a paper that was given out. */
export interface ExamRecord {
  paper_title: string;
  max_score: number;
  /** In seconds. */
  deadline_ts: number | null;
  /** The paper as it was on that day. */
  snapshot_id: number | null;
  source: string;
  class_id: number | null;
}

/** All rows of one paper. */
export interface ExamGroup {
  paper_id: string;
  title: string;
  assignment_ids: number[];
  student_ids: string[];
  /** The classes that it was given to as a whole. */
  class_ids: number[];
  /** How many students were picked by hand. */
  manual_count: number;
  /** In seconds. */
  last_assigned_at: number;
  student_count: number;
}

export interface AssignmentGroups {
  byKind: Record<AssignKind, AssignmentRow[]>;
  /** The paper that was given last comes first. */
  examGroups: ExamGroup[];
}

const path = '/api/teacher/assignments';

/** Of one student, or of all; of one kind, or of every. */
export async function listAssignments(studentId?: string, kind?: AssignKind): Promise<AssignmentRow[]> {
  const rows = await requestJson(path, { query: { student_user_id: studentId || undefined, kind } });
  return list(rows, 'assignments')
    .map(record)
    .map((row) => ({
      id: number(row.id),
      kind: text(row.kind, 'kb'),
      resource_ref: text(row.resource_ref),
      title: text(row.title),
      student_user_id: text(row.student_user_id),
      status: text(row.status, 'active'),
      created_at: number(row.created_at),
      record: record(row.record),
    }));
}

/** Takes back what a student was given. */
export async function revokeAssignment(assignmentId: number): Promise<void> {
  await send(`${path}/${segment(assignmentId)}`, { method: 'DELETE' });
}

export const parseExamRecord = (noted: Json): ExamRecord => ({
  paper_title: text(noted.paper_title),
  max_score: number(noted.max_score),
  deadline_ts: number(noted.deadline_ts, null),
  snapshot_id: number(noted.snapshot_id, null),
  source: text(noted.source),
  class_id: number(noted.class_id, null),
});

/** The class that a paper was given to as a whole; null where the student was picked by hand. */
function classOf({ record: noted }: AssignmentRow): number | null {
  const { source, class_id } = parseExamRecord(noted);
  return source === 'class' ? class_id : null;
}

export function normalizeAssignKind(kind: string): AssignKind | null {
  const plain = kind.trim().toLowerCase();
  return ASSIGN_KIND_ORDER.find((known) => known === plain) ?? null;
}

export function groupAssignmentsByKind(rows: readonly AssignmentRow[]): AssignmentGroups {
  const byKind: AssignmentGroups['byKind'] = { exam: [], mastery: [], kb: [], book: [] };
  for (const row of rows) {
    const kind = normalizeAssignKind(row.kind);
    if (kind) byKind[kind].push(row);
  }
  const papers = new Map<string, AssignmentRow[]>();
  for (const row of byKind.exam) {
    const given = papers.get(row.resource_ref);
    if (given) given.push(row);
    else papers.set(row.resource_ref, [row]);
  }
  const examGroups = [...papers].map(([paper_id, given]) => toExamGroup(paper_id, given));
  return { byKind, examGroups: examGroups.sort(latestFirst) };
}

function toExamGroup(paper_id: string, rows: AssignmentRow[]): ExamGroup {
  const [first] = rows;
  const classes = rows.map(classOf);
  return {
    paper_id,
    title: first?.title || parseExamRecord(first?.record ?? {}).paper_title,
    assignment_ids: rows.map(({ id }) => id),
    student_ids: rows.map(({ student_user_id }) => student_user_id),
    class_ids: [...new Set(classes.filter((id) => id !== null))],
    manual_count: classes.filter((id) => id === null).length,
    last_assigned_at: rows.reduce((latest, { created_at }) => Math.max(latest, created_at), 0),
    student_count: rows.length,
  };
}

const latestFirst = (one: ExamGroup, other: ExamGroup) =>
  other.last_assigned_at - one.last_assigned_at ||
  (one.assignment_ids[0] ?? 0) - (other.assignment_ids[0] ?? 0);

/** Papers that students still have to hand in; null where none waits. */
export interface PendingBar {
  papers: number;
  students: number;
  /** The paper that was given last. */
  nearest: ExamGroup;
}

export function pendingTodoBar(examGroups: readonly ExamGroup[], students: number): PendingBar | null {
  const [nearest] = examGroups;
  return nearest && students > 0 ? { papers: examGroups.length, students, nearest } : null;
}

/** The assignment, and the class if any, that the report on a paper is about. */
export interface ReportAnchor {
  assignmentId: number | null;
  classId: number | null;
}

/** Prefers a whole class over a student who was picked by hand. `rows` are those of one paper. */
export function pickReportAnchor(rows: readonly AssignmentRow[]): ReportAnchor {
  const ofClass = rows.find((row) => classOf(row) !== null);
  const anchor = ofClass ?? rows[0];
  return { assignmentId: anchor?.id ?? null, classId: ofClass ? classOf(ofClass) : null };
}

/** What is wrong with a choice of who gets something: it is either classes or students. */
export function validateTargetSubmit(target: {
  classIds: readonly number[];
  studentIds: readonly string[];
}): 'both_targets' | 'no_targets' | null {
  const { classIds, studentIds } = target;
  if (classIds.length && studentIds.length) return 'both_targets';
  return classIds.length || studentIds.length ? null : 'no_targets';
}

/** Names the rows where something failed: "3、7、12". */
export const failedRowsNote = (ids: readonly number[]): string =>
  [...new Set(ids)].sort((one, other) => one - other).join('、');
