import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';

import { RequestError } from '@/lib/http';
import { PHONE_RE } from '@/lib/phone';
import { useFocusQuery, useSettled } from '@/lib/query';

import { addStudent, checkPhone, sendStudentCode, type PhoneStatus } from './client';
import { fetchReportOverview } from './overview';

/** What becomes old whenever classes, students or assignments change. */
export const teacherOverviewKey = ['teacher-overview'];

/** Several screens show it in turn: what is younger than a minute is not asked again. */
export const useReportOverview = ({ days, enabled }: { days: number; enabled?: boolean }) =>
  useFocusQuery({
    queryKey: [...teacherOverviewKey, days],
    queryFn: () => fetchReportOverview(days),
    enabled,
    staleTime: 60_000,
    gcTime: 60_000,
  });

const phoneKey = (phone: string) => ['student-phone', phone];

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

/** Both ways of asking also tell who can't be added, which then shows at that number. */
export function useAddStudent() {
  const queries = useQueryClient();

  const learnFrom = (phone: string) => (error: unknown) => {
    const code = error instanceof RequestError ? error.code : '';
    const status: PhoneStatus | undefined =
      code === 'bound_self' ? code : /^(bound|owned_by)_other$/.test(code) ? 'bound_other' : undefined;
    if (status) queries.setQueryData<PhoneStatus | null>(phoneKey(phone), status);
    throw error;
  };

  const adding = useMutation({
    mutationFn: (student: Parameters<typeof addStudent>[0]) =>
      addStudent(student).catch(learnFrom(student.phone)),
    onSuccess: () => queries.invalidateQueries({ queryKey: teacherOverviewKey }),
  });
  return { adding, sendCode: (phone: string) => sendStudentCode(phone).catch(learnFrom(phone)) };
}
