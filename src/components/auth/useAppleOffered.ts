import { useQuery } from '@tanstack/react-query';

import { isAppleOffered } from '@/platform/apple';

/** Whether the device knows Apple accounts; not so until it has said so. */
export const useAppleOffered = (): boolean =>
  useQuery({ queryKey: ['apple-offered'], queryFn: isAppleOffered }).data ?? false;
