import { useMutation } from '@tanstack/react-query';

import { follow, pause } from '@/lib/follow';

import { bookApi, type BookProposal } from './client';

export const useCreateBook = () => useMutation({ mutationFn: bookApi.create });

/** Done as soon as the outline is on its way, or after ten seconds: the book itself shows how it goes on. */
export const useConfirmProposal = () =>
  useMutation({
    mutationFn: async ({ id, proposal }: { id: string; proposal: BookProposal }) => {
      await bookApi.confirmProposal(id, proposal);
      await pause(1000);
      await follow({
        read: () => bookApi.getSpineStatus(id),
        next: (status) => (['spine_generating', 'spine_ready', 'error'].includes(status) ? null : 1000),
        retry: () => 1000,
        limit: 10,
      });
    },
  });
