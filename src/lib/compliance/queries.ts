import { useQuery } from '@tanstack/react-query';

import { fetchComplianceInfo } from './client';

export const useComplianceInfo = () =>
  useQuery({ queryKey: ['compliance-info'], queryFn: fetchComplianceInfo });
