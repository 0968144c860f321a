export { queryClient } from './client';
export { useFocusQuery, usePagedQuery, type Page } from './focus';
export { useSettled } from './settled';
