import { first, list, number, readMs, record, requestJson, text } from '@/lib/http';

export interface ClassTeacherCard {
  user_id: string;
  /** The name to show; empty where the server has none. */
  label: string;
  subject: string;
}

export interface StudentClassRow {
  classId: number;
  grade: string;
  name: string;
  /** Grade and name in one. */
  display: string;
  teachers: ClassTeacherCard[];
}

export interface ClassJoinPreview extends StudentClassRow {
  studentCount: number;
}

export interface StudentClassOverview {
  classes: StudentClassRow[];
  myTeachers: ClassTeacherCard[];
  pendingExams: number;
}

export async function getClassOverview(): Promise<StudentClassOverview> {
  return toOverview(await requestJson('/api/student/class-overview'));
}

/** The class that a code leads to, before joining it. */
export async function previewJoinClass(code: string): Promise<ClassJoinPreview> {
  const body = { code: code.trim() };
  const answer = await requestJson('/api/student/classes/preview', { body, waitMs: readMs });
  return { ...toClass(answer), studentCount: count(record(answer).student_count) };
}

export async function joinByClassCode(code: string, realName = ''): Promise<StudentClassOverview> {
  const body = { code: code.trim(), real_name: realName.trim() };
  return toOverview(await requestJson('/api/student/classes/join', { body, waitMs: readMs }));
}

function toOverview(answer: unknown): StudentClassOverview {
  const overview = record(answer);
  return {
    classes: list(overview.classes)
      .map(toClass)
      .filter(({ classId, grade, name }) => classId || grade || name),
    myTeachers: toTeachers(overview.my_teachers),
    pendingExams: count(first(overview, 'pending_exams', 'pendingExams')),
  };
}

function toClass(value: unknown): StudentClassRow {
  const row = record(value);
  const grade = text(row.grade).trim();
  const name = text(row.name).trim();
  return {
    classId: number(first(row, 'class_id', 'id')),
    grade,
    name,
    display: text(row.display).trim() || grade + name,
    teachers: toTeachers(row.teachers),
  };
}

/** Someone who teaches several subjects comes once for each, and is shown once. */
function toTeachers(value: unknown): ClassTeacherCard[] {
  const cards = new Map<string, ClassTeacherCard>();
  for (const item of list(value)) {
    const teacher = record(item);
    const names = [teacher.display_name, teacher.real_name, teacher.username].map((name) =>
      text(name).trim(),
    );
    const card = {
      user_id: text(teacher.user_id).trim(),
      label: names.find(Boolean) ?? '',
      subject: text(teacher.subject).trim(),
    };
    const key = card.user_id || `name:${card.label}`;
    if (key !== 'name:' && !cards.has(key)) cards.set(key, card);
  }
  return [...cards.values()];
}

const count = (value: unknown) => Math.max(0, Math.trunc(number(value)));
