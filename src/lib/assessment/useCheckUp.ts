import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import type { CheckUp } from './checkUp';
import { afterFailure } from './conflicts';

/** A check-up in its wizard. One request runs at a time; an answer that comes after the wizard has closed is dropped. */
export function useCheckUp(initial: CheckUp) {
  const [checkUp, setCheckUp] = useState(initial);
  const request = useMutation({ mutationFn: (take: () => Promise<CheckUp>) => take() });

  return {
    checkUp,
    isBusy: request.isPending,
    error: request.error,
    /** What runs goes on, and shows what comes of it. */
    show(step: CheckUp['step']) {
      if (!request.isPending) request.reset();
      setCheckUp((now) => ({ ...now, step }));
    },
    goTo: (place: number) => setCheckUp((now) => ({ ...now, place })),
    setAnswers: (change: (answers: CheckUp['answers']) => CheckUp['answers']) =>
      setCheckUp((now) => ({ ...now, answers: change(now.answers) })),
    /** Goes on with what the server makes of it. `from` is the check-up as it is sent. */
    run(take: (from: CheckUp) => Promise<CheckUp>, from = checkUp) {
      if (request.isPending) return;
      setCheckUp(from);
      request.mutate(() => take(from), {
        onSuccess: setCheckUp,
        onError: (error) => setCheckUp((now) => afterFailure(now, error)),
      });
    },
  };
}
