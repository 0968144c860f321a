import { useFocusQuery } from '@/lib/query';

import { getLlmOptions } from './client';

export const useLlmOptions = ({ enabled = true } = {}) =>
  useFocusQuery({ queryKey: ['llm-options'], queryFn: getLlmOptions, enabled });
