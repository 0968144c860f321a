/*
 * Wraps the compliance client calls in React Query hooks, each read under its own cache key.
 * Submitting a real name writes its result under the key that the status hook reads, so both share
 * one entry.
 */
import { useMutation, useQuery } from '@tanstack/react-query';

import { queryClient, useFocusQuery } from '@/lib/query';
import { refreshYouth } from '@/lib/youth';

import {
  fetchComplianceInfo,
  fetchLegalDocuments,
  fetchUserGuide,
  getRealnameStatus,
  submitRealname,
} from './client';

export const useComplianceInfo = () =>
  useQuery({ queryKey: ['compliance-info'], queryFn: fetchComplianceInfo });

const realnameKey = ['realname'];

export const useRealnameStatus = () => useFocusQuery({ queryKey: realnameKey, queryFn: getRealnameStatus });

/** Age decides over youth mode, so its limits are read anew at once. */
export function useSubmitRealname() {
  return useMutation({
    mutationFn: submitRealname,
    // It holds the ID number.
    gcTime: 0,
    onSuccess: (status) => {
      void refreshYouth();
      // The answer goes straight into the status entry, without a second request. The youth
      // refresh above is not awaited.
      queryClient.setQueryData(realnameKey, status);
    },
  });
}

export const useLegalDocuments = () =>
  useQuery({ queryKey: ['legal-documents'], queryFn: fetchLegalDocuments });

export const useUserGuide = () => useQuery({ queryKey: ['user-guide'], queryFn: fetchUserGuide });
