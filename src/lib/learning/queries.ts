import { useFocusQuery } from '@/lib/query';

import { fetchMasteryTopics } from './client';

export const topicsKey = ['mastery-topics'];

export const useMasteryTopics = (status: 'active' | 'all' = 'active') =>
  useFocusQuery({ queryKey: [...topicsKey, status], queryFn: () => fetchMasteryTopics(status) });
