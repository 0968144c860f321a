import type { MutationStatus } from '@tanstack/react-query';

/** Whether what someone wrote is only here: nothing was sent yet, or it failed. */
export const isUnsent = ({ status }: { status: MutationStatus }) => status === 'idle' || status === 'error';
