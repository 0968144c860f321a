import { useMutation } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import { addAgentDistributor, fetchMe, listRecruitedTeachers, recruitTeacher } from './client';

/** Which of the partner programmes the person belongs to, with their balance as a distributor. */
export const useDistAccount = () => useFocusQuery({ queryKey: ['dist-account'], queryFn: fetchMe });

export const useRecruitedTeachers = () =>
  useFocusQuery({ queryKey: ['recruited-teachers'], queryFn: listRecruitedTeachers });

export const useAddDistributor = () => useMutation({ mutationFn: addAgentDistributor });
export const useRecruitTeacher = () => useMutation({ mutationFn: recruitTeacher });
