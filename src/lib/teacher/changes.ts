import { useMutation } from '@tanstack/react-query';

import { RequestError } from '@/lib/http';
import { queryClient, readBehind } from '@/lib/query';

import { revokeAssignment, type AssignmentRow } from './assignments';
import {
  addStudent,
  createClass,
  deleteClass,
  joinTeacherClassByCode,
  patchStudent,
  renameClass,
  resetClassJoinCode,
  sendStudentCode,
  unlinkStudent,
  type PhoneStatus,
  type StudentChange,
  type TeacherClass,
  type TeacherStudent,
} from './client';
import {
  assignmentsKey,
  classesKey,
  paperOverviewsKey,
  phoneKey,
  resourcesKey,
  studentsKey,
  teacherOverviewKey,
} from './queries';

/** Changes the lists on screen at once. One that was asked for before the change would undo it, and is asked for anew. */
async function changeLists<Row>(queryKey: readonly string[], change: (rows: Row[]) => Row[]) {
  const isLoading = queryClient.isFetching({ queryKey }) > 0;
  await changeUntilReloaded(queryKey, change);
  if (isLoading) reload(queryKey);
}

/** The same for whoever asks for the lists anew in any case. */
async function changeUntilReloaded<Row>(queryKey: readonly string[], change: (rows: Row[]) => Row[]) {
  await queryClient.cancelQueries({ queryKey });
  queryClient.setQueriesData<Row[]>({ queryKey }, (rows) => rows && change(rows));
}

const changeClasses = (change: (rows: TeacherClass[]) => TeacherClass[]) => changeLists(classesKey, change);
const changeStudents = (change: (row: TeacherStudent) => TeacherStudent) =>
  changeLists<TeacherStudent>(studentsKey, (rows) => rows.map(change));

function reload(...queryKeys: (readonly string[])[]) {
  for (const queryKey of queryKeys) void queryClient.invalidateQueries({ queryKey });
}

export const useCreateClass = () =>
  useMutation({
    mutationFn: createClass,
    onSuccess: async (made) => {
      await changeClasses((rows) => [...rows, made]);
      reload(classesKey, studentsKey, teacherOverviewKey);
    },
  });

export const useRenameClass = () =>
  useMutation({
    mutationFn: ({ id, ...fields }: Pick<TeacherClass, 'id' | 'grade' | 'name'>) => renameClass(id, fields),
    onSuccess: async (_, { id, grade, name }) => {
      const renamed = { grade, name, display: grade + name };
      await changeClasses((rows) => rows.map((row) => (row.id === id ? { ...row, ...renamed } : row)));
      reload(classesKey, studentsKey, teacherOverviewKey);
    },
  });

export const useDeleteClass = () =>
  useMutation({
    mutationFn: deleteClass,
    onSuccess: async (_, id) => {
      await changeClasses((rows) => rows.filter((row) => row.id !== id));
      await changeStudents((row) => (row.class_id === id ? withoutClass(row) : row));
      reload(classesKey, studentsKey, teacherOverviewKey);
    },
  });

const withoutClass = (row: TeacherStudent) => ({ ...row, class_id: null, class_display: '' });

export const useResetCode = () =>
  useMutation({
    mutationFn: resetClassJoinCode,
    onSuccess: async (join_code, id) => {
      await changeClasses((rows) => rows.map((row) => (row.id === id ? { ...row, join_code } : row)));
      reload(classesKey, teacherOverviewKey);
    },
  });

export const useJoinClassByCode = () =>
  useMutation({
    mutationFn: joinTeacherClassByCode,
    onSuccess: async () => {
      await changeClasses((rows) => rows);
      await changeStudents((row) => row);
      reload(classesKey, studentsKey, teacherOverviewKey);
    },
  });

/** Gives a student another name or class. */
export const useChangeStudent = () =>
  useMutation({
    mutationFn: ({ id, change }: { id: string; change: StudentChange }) => patchStudent(id, change),
    onSuccess: async (_, { id, change }) => {
      await changeStudents((row) => (row.user_id === id ? changed(row, change) : row));
      reload(classesKey, studentsKey, teacherOverviewKey);
    },
  });

function changed(row: TeacherStudent, change: StudentChange): TeacherStudent {
  if ('class_id' in change) return { ...row, class_id: change.class_id, class_display: '' };
  return { ...row, ...change, display_name: change.real_name || row.display_name };
}

export const useUnlinkStudent = () =>
  useMutation({
    mutationFn: unlinkStudent,
    onSuccess: async (_, id) => {
      await changeLists<TeacherStudent>(studentsKey, (rows) => rows.filter(({ user_id }) => user_id !== id));
      reload(classesKey, teacherOverviewKey);
    },
  });

/** Also asks anew for reports that are younger than a minute. */
export const reloadPaperOverviews = () => reload(paperOverviewsKey);

/** What changes for a teacher when students are given something, or it is taken back. */
export function reloadGiven() {
  reload(assignmentsKey, studentsKey, resourcesKey, paperOverviewsKey, teacherOverviewKey);
  readBehind(assignmentsKey);
  readBehind(studentsKey);
}

/** Takes back one after the other. Gives those that failed, and why the last of them did. */
export async function revokeAll(ids: readonly number[]) {
  const failed: number[] = [];
  let error: unknown;
  for (const id of ids) {
    try {
      await revokeAssignment(id);
      await changeUntilReloaded<AssignmentRow>(assignmentsKey, (rows) => rows.filter((row) => row.id !== id));
    } catch (reason) {
      failed.push(id);
      error = reason;
    }
  }
  reloadGiven();
  return { failed, error };
}

/** Both ways of asking also tell who can't be added, which then shows at that number. */
export function useAddStudent() {
  const adding = useMutation({
    mutationFn: (student: Parameters<typeof addStudent>[0]) =>
      addStudent(student).catch(learnFrom(student.phone)),
    onSuccess: () => {
      reload(studentsKey, classesKey, teacherOverviewKey);
      readBehind(studentsKey);
      readBehind(classesKey);
    },
  });
  const sendCode = (phone: string) =>
    sendStudentCode(phone).catch((error: unknown) => learnFrom(phone)(withCode(error)));
  return { adding, sendCode };
}

/** No code is sent to the student of someone else, also where the server gives that no name. */
function withCode(error: unknown): unknown {
  if (!(error instanceof RequestError) || error.status !== 409 || error.code) return error;
  return new RequestError(error.message, { ...error, code: 'bound_other' });
}

const learnFrom = (phone: string) => (error: unknown) => {
  const code = error instanceof RequestError ? error.code : '';
  const status: PhoneStatus | undefined =
    code === 'bound_self' ? code : /^(bound|owned_by)_other$/.test(code) ? 'bound_other' : undefined;
  if (status) queryClient.setQueryData<PhoneStatus | null>(phoneKey(phone), status);
  throw error;
};
