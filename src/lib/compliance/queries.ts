import { useQuery } from '@tanstack/react-query';

import { useFocusQuery } from '@/lib/query';

import {
  fetchComplianceInfo,
  fetchLegalDocuments,
  fetchUserGuide,
  getAccountPhone,
  getRealnameStatus,
} from './client';

export const useComplianceInfo = () =>
  useQuery({ queryKey: ['compliance-info'], queryFn: fetchComplianceInfo });

export const useRealnameStatus = () => useFocusQuery({ queryKey: ['realname'], queryFn: getRealnameStatus });

export const useAccountPhone = () => useQuery({ queryKey: ['account-phone'], queryFn: getAccountPhone });

export const useLegalDocuments = () =>
  useQuery({ queryKey: ['legal-documents'], queryFn: fetchLegalDocuments });

export const useUserGuide = () => useQuery({ queryKey: ['user-guide'], queryFn: fetchUserGuide });
