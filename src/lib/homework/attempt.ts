import { useMutation, useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { useLastSaves } from '@/lib/drafts';
import { refusalText, RequestError } from '@/lib/http';
import { usePresence } from '@/lib/presence';

import { laidOver } from './answers';
import { holdOpen, sendKept } from './kept';
import { createVisit } from './visit';

/** A paper while its screen is open: read anew whenever the person comes back to the app, and saved as they answer. */
export function useAttempt(id: number) {
  const [visit] = useState(() => createVisit(id));
  const [saves] = useState(() => ({ flush: visit.flush, leave: () => visit.leave().then(sendKept) }));
  useLastSaves(saves);
  useEffect(() => holdOpen(visit), [visit]);

  // Each visit reads for itself, also while an earlier one still waits for its answer.
  const queryKey = ['exam-paper', visit.number];
  const opening = useQuery({ queryKey, queryFn: () => visit.read().then(() => true) });
  const state = visit.state.useValue();
  return { ...visit, ...state, answers: laidOver(state), opening };
}

export type Attempt = ReturnType<typeof useAttempt>;

/** Whoever has left the screen by then is told if it failed. */
export function useHandIn({ handIn, task }: Pick<Attempt, 'handIn' | 'task'>) {
  const whereabouts = usePresence();
  return useMutation({
    mutationFn: handIn,
    onError(error) {
      if (whereabouts() !== 'away') return;
      const isUnclear = error instanceof RequestError && error.code === 'unsure';
      const title = task?.title || t('dom_hw.title');
      void dialog.alert(refusalText(t, error, 'dom_hw.err.', t('dom_hw.err.generic')), {
        title: t(isUnclear ? 'dom_hw.take_submit_unclear' : 'dom_hw.take_not_submitted', { title }),
      });
    },
  });
}
