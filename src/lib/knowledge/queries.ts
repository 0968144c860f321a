import { useFocusQuery } from '@/lib/query';

import { listPickableKbs } from './client';

const knowledgeKey = ['knowledge-bases'];

export const usePickableKbs = ({ enabled = true } = {}) =>
  useFocusQuery({ queryKey: [...knowledgeKey, 'pickable'], queryFn: listPickableKbs, enabled });
