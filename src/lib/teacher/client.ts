import { list, number, record, requestJson, segment, text } from '@/lib/http';

/** A colleague's class, before joining it. */
export interface JoinCodePreview {
  class_id: number;
  grade: string;
  name: string;
  teachers: { user_id: string; display_name: string }[];
  student_count: number;
}

export interface JoinCodeResult {
  class_id: number;
  display: string;
  /** The person's part in that class. */
  role: string;
  /** How many of its students came onto the person's roster. */
  linked_students: number;
}

/** What adding a student by this number would do. */
export type PhoneStatus = (typeof phoneStatuses)[number];
const phoneStatuses = ['invalid', 'new', 'existing_unbound', 'bound_other', 'bound_self'] as const;

export interface NewStudent {
  phone: string;
  /** The code that the student received. */
  code: string;
  real_name?: string;
  class_id: number | null;
}

export interface AddStudentResult {
  user_id: string;
  phone: string;
  /** The student had an account already. */
  bound_existing: boolean;
}

export async function deleteClass(classId: number): Promise<void> {
  await requestJson(`/api/teacher/classes/${segment(classId)}`, { method: 'DELETE' });
}

/** Gives the new code; the old one leads nowhere from now on. */
export async function resetClassJoinCode(classId: number): Promise<string> {
  const path = `/api/teacher/classes/${segment(classId)}/join-code/reset`;
  return text(record(await requestJson(path, { method: 'POST' })).join_code);
}

export async function previewTeacherClassByCode(code: string): Promise<JoinCodePreview> {
  const found = record(await askByCode(code, true));
  return {
    class_id: number(found.class_id),
    grade: text(found.grade),
    name: text(found.name),
    teachers: list(found.teachers)
      .map(record)
      .map(({ user_id, display_name }) => ({ user_id: text(user_id), display_name: text(display_name) })),
    student_count: number(found.student_count),
  };
}

export async function joinTeacherClassByCode(code: string): Promise<JoinCodeResult> {
  const joined = record(await askByCode(code, false));
  return {
    class_id: number(joined.class_id),
    display: text(joined.display, text(joined.grade) + text(joined.name)),
    role: text(joined.role),
    linked_students: number(joined.linked_students),
  };
}

const askByCode = (code: string, preview: boolean) =>
  requestJson('/api/teacher/classes/join-by-code', { body: { code, preview } });

/** Gives null where the answer says nothing that the app knows. */
export async function checkPhone(phone: string): Promise<PhoneStatus | null> {
  const check = record(await requestJson('/api/teacher/students/check-phone', { query: { phone } }));
  const known = phoneStatuses.find((status) => status === check.status);
  if (known) return known;
  if (check.available === true) return 'new';
  if (check.reason === 'owned_by_other') return 'bound_other';
  return check.reason === 'phone_taken' ? 'existing_unbound' : null;
}

/** The student's phone gets a code. Gives the seconds to wait before another can be sent. */
export async function sendStudentCode(phone: string): Promise<number> {
  const sent = record(await requestJson('/api/teacher/students/send-code', { body: { phone } }));
  return number(sent.cooldown_seconds, 60);
}

export async function addStudent({ real_name, ...student }: NewStudent): Promise<AddStudentResult> {
  const body = { ...student, real_name: real_name || undefined };
  const added = record(await requestJson('/api/teacher/students', { body }));
  return {
    user_id: text(added.user_id),
    phone: text(added.phone),
    bound_existing: added.bound_existing === true,
  };
}

/** Takes a student off the person's roster; the account stays. */
export async function unlinkStudent(studentId: string): Promise<void> {
  await requestJson(`/api/teacher/students/${segment(studentId)}`, { method: 'DELETE' });
}

export async function revokeAssignment(assignmentId: number): Promise<void> {
  await requestJson(`/api/teacher/assignments/${segment(assignmentId)}`, { method: 'DELETE' });
}
