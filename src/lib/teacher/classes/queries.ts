import { useQuery } from '@tanstack/react-query';

import { PHONE_RE } from '@/lib/phone';
import { together, useFocusQuery, useSettled } from '@/lib/query';
import { useReportOverview } from '@/lib/teacher/reports/queries';

import { checkPhone, listClasses, listStudents } from './client';

export const classesKey = ['teacher-classes'];
export const studentsKey = ['teacher-students'];

export const useClasses = () => useFocusQuery({ queryKey: classesKey, queryFn: listClasses });
export const useStudents = () => useFocusQuery({ queryKey: studentsKey, queryFn: listStudents });

const none: readonly never[] = [];

/** All that the roster shows. `active` is who learned in the last seven days. */
export function useRoster() {
  const classes = useClasses();
  const students = useStudents();
  const { data: overview } = useReportOverview({ days: 7 });
  return {
    query: together(classes, students),
    classes: classes.data ?? none,
    students: students.data ?? none,
    active:
      overview &&
      new Set(overview.filter(({ active_days }) => active_days > 0).map(({ user_id }) => user_id)),
  };
}

export const phoneKey = (phone: string) => ['student-phone', phone];

/** What adding a student by this number would do, asked once the number is typed. */
export function usePhoneStatus(phone: string) {
  const settled = useSettled(phone, 500);
  return useQuery({
    queryKey: phoneKey(phone),
    queryFn: () => checkPhone(phone),
    enabled: PHONE_RE.test(phone) && settled === phone,
    staleTime: Infinity,
  });
}
