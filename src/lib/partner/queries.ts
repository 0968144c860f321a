import { useFocusQuery } from '@/lib/query';

import { fetchMe } from './client';

/** Which of the partner programmes the person belongs to, with their balance as a distributor. */
export const useDistAccount = () => useFocusQuery({ queryKey: ['dist-account'], queryFn: fetchMe });
