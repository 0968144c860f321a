import type { Translate } from '@/i18n';
import { first, list, number, record, requestJson, text, type Json } from '@/lib/http';

import type { AssignKind } from './assignments';

/** Something of the teacher's own that students can be given. Papers have a list of their own. */
export interface ResourceItem {
  kind: Exclude<AssignKind, 'exam'>;
  ref: string;
  title: string;
  /** The server's own words on it. May be empty. */
  subtitle: string;
  /** How many files or knowledge points are in it, where the server says so. */
  size: number | null;
  assignedCount: number;
  /** Off while it is still being written. */
  ready: boolean;
}

export type TeacherResources = Record<ResourceItem['kind'], ResourceItem[]>;

export async function listTeacherResources(): Promise<TeacherResources> {
  const answer = record(await requestJson('/api/teacher/resources'));
  const read = (kind: ResourceItem['kind'], ...names: string[]) =>
    list(names.map((name) => answer[name]).find(Array.isArray)).map((item) => toResource(kind, record(item)));
  return {
    kb: read('kb', 'kb', 'knowledge_bases', 'kbs'),
    book: read('book', 'books', 'book'),
    mastery: read('mastery', 'mastery', 'plans', 'topics'),
  };
}

const sizeFields = {
  kb: ['file_count', 'files'],
  book: [],
  mastery: ['kp_count', 'knowledge_points', 'kp_total'],
};

const toResource = (kind: ResourceItem['kind'], item: Json): ResourceItem => ({
  kind,
  ref: text(first(item, 'ref', 'resource_ref', 'id', 'path_id', 'kb_id')),
  title: text(first(item, 'title', 'name', 'topic'), '—'),
  subtitle: text(item.subtitle),
  size: number(first(item, ...sizeFields[kind]), null),
  assignedCount: number(first(item, 'assigned_count', 'assigned')),
  ready: item.ready !== false && item.status !== 'drafting',
});

export function resourceSubtitle(t: Translate, { kind, subtitle, size }: ResourceItem): string {
  if (subtitle || size === null) return subtitle;
  return kind === 'kb'
    ? t('dom_core.teacher.files_count', { n: size })
    : t('dom_core.teacher.knowledge_points_count', { n: size });
}

/** Who gets something: students, or whole classes. */
interface AssignTargets {
  student_ids?: readonly string[];
  class_ids?: readonly number[];
}

export interface AssignResult {
  succeeded: number;
  failed: FailedAssignee[];
}

export interface FailedAssignee {
  user_id: string;
  name: string;
  /** The server's name for what went wrong, and its words. Both may be empty. */
  code: string;
  reason: string;
}

/** A deadline, in seconds, goes with papers only, and a note with everything else. */
export async function assignResources(
  { student_ids = [], class_ids = [] }: AssignTargets,
  { kind, ref }: { kind: AssignKind; ref: string },
  { deadline, note }: { deadline?: number; note?: string } = {},
): Promise<AssignResult> {
  const more = kind === 'exam' ? { deadline } : { record: note ? { note } : undefined };
  const body = { student_ids, class_ids, kind, resource_ref: ref, ...more };
  const answer = record(await requestJson('/api/teacher/assignments', { body }));
  const succeeded = first(answer, 'succeeded', 'success_count', 'ok', 'created');
  return {
    succeeded: Array.isArray(succeeded) ? succeeded.length : number(succeeded),
    failed: list(answer.failed).map(toFailed),
  };
}

function toFailed(value: unknown): FailedAssignee {
  const failed = record(value);
  return {
    user_id: text(first(failed, 'user_id', 'student_user_id', 'id') ?? value),
    name: text(first(failed, 'name', 'display_name')),
    code: text(failed.code),
    reason: text(first(failed, 'reason', 'detail', 'message')),
  };
}

/** Why a student didn't get something, in the person's language where the app knows the code. */
export const assigneeReason = (t: Translate, { code, reason }: FailedAssignee): string =>
  code ? t(`teacher.err_${code}`, t('teacher.err_generic')) : reason;
