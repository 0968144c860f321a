export { queryClient, readBehind, reread, showChange } from './client';
export { useDeletion } from './deletion';
export { useFocusQuery } from './focus';
export { changeItems, loadedItems, usePagedQuery } from './paged';
export { useSettled } from './settled';
export { together } from './together';
export { isUnsent } from './unsent';
