import { useFocusQuery } from '@/lib/query';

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
