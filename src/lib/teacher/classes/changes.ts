import { useIsMutating, useMutation, type UseMutationOptions } from '@tanstack/react-query';

import { RequestError } from '@/lib/http';
import { queryClient, readBehind, reread, showChange } from '@/lib/query';
import { teacherOverviewKey } from '@/lib/teacher/reports/queries';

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
import { classesKey, phoneKey, studentsKey } from './queries';

const changeClasses = (change: (rows: TeacherClass[]) => TeacherClass[]) => showChange(classesKey, change);
const changeStudents = (change: (row: TeacherStudent) => TeacherStudent) =>
  showChange<TeacherStudent[]>(studentsKey, (rows) => rows.map(change));

/** Where a change failed, the lists tell what is so: maybe only the answer got lost. */
const useRosterChange = <Answer, Change>(options: UseMutationOptions<Answer, Error, Change>) =>
  useMutation({
    onError: () => void reread(classesKey, studentsKey, teacherOverviewKey),
    ...options,
  });

export const useCreateClass = () =>
  useRosterChange({
    mutationFn: createClass,
    onSuccess: (made) => {
      changeClasses((rows) => [...rows, made]);
      void reread(studentsKey, teacherOverviewKey);
    },
  });

export const useRenameClass = () =>
  useRosterChange({
    mutationFn: ({ id, ...fields }: Pick<TeacherClass, 'id' | 'grade' | 'name'>) => renameClass(id, fields),
    onSuccess: (_, { id, grade, name }) => {
      const renamed = { grade, name, display: grade + name };
      changeClasses((rows) => rows.map((row) => (row.id === id ? { ...row, ...renamed } : row)));
      void reread(studentsKey, teacherOverviewKey);
    },
  });

export const useDeleteClass = () =>
  useRosterChange({
    mutationFn: deleteClass,
    onSuccess: (_, id) => {
      changeClasses((rows) => rows.filter((row) => row.id !== id));
      changeStudents((row) => (row.class_id === id ? withoutClass(row) : row));
      void reread(teacherOverviewKey);
    },
  });

const withoutClass = (row: TeacherStudent) => ({ ...row, class_id: null, class_display: '' });

const resetKey = ['reset-class-code'];

export const useResetCode = () =>
  useRosterChange({
    mutationKey: resetKey,
    mutationFn: resetClassJoinCode,
    onSuccess: (join_code, id) => {
      changeCode(id, join_code);
      void reread(teacherOverviewKey);
    },
    // The old code may lead nowhere by now, so nobody may pass it on.
    onError: (_, id) => changeCode(id, null),
  });

/** Whether a class is about to get another code, also where that was asked for on a screen that is closed by now. */
export const useIsResetting = (id: number): boolean =>
  useIsMutating({ mutationKey: resetKey, predicate: ({ state }) => state.variables === id }) > 0;

const changeCode = (id: number, join_code: string | null) =>
  changeClasses((rows) => rows.map((row) => (row.id === id ? { ...row, join_code } : row)));

export const useJoinClassByCode = () =>
  useRosterChange({
    mutationFn: joinTeacherClassByCode,
    onSuccess: () => void reread(classesKey, studentsKey, teacherOverviewKey),
  });

/** Gives a student another name or class. */
export const useChangeStudent = () =>
  useRosterChange({
    mutationFn: ({ id, change }: { id: string; change: StudentChange }) => patchStudent(id, change),
    onSuccess: (_, { id, change }) => {
      changeStudents((row) => (row.user_id === id ? changed(row, change) : row));
      void reread(classesKey, teacherOverviewKey);
    },
  });

function changed(row: TeacherStudent, change: StudentChange): TeacherStudent {
  if ('class_id' in change) return { ...row, class_id: change.class_id, class_display: '' };
  return { ...row, ...change, display_name: change.real_name || row.display_name };
}

export const useUnlinkStudent = () =>
  useRosterChange({
    mutationFn: unlinkStudent,
    onSuccess: (_, id) => {
      showChange<TeacherStudent[]>(studentsKey, (rows) => rows.filter(({ user_id }) => user_id !== id));
      void reread(classesKey, teacherOverviewKey);
    },
  });

/** Both ways of asking also tell who can't be added, which then shows at that number. */
export function useAddStudent() {
  const adding = useMutation({
    mutationFn: (student: Parameters<typeof addStudent>[0]) =>
      addStudent(student).catch(learnFrom(student.phone)),
    onSuccess: () => {
      void reread(teacherOverviewKey);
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
