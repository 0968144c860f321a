import { useEffect, useState } from 'react';

import { t, type Translate } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { usePresence } from '@/lib/presence';

import type { Programme } from './client';
import { yuan } from './money';
import { programmeTexts } from './programmes';
import { readMoney, useNewestWithdrawal } from './queries';
import { isResting, patienceMs, recallSending, requestWithdrawal, sendingOf, useSending } from './withdrawal';

/** How it ended. A failure says why nothing was sent, or why it was refused. */
type Ending = Awaited<ReturnType<typeof requestWithdrawal>> | { failure: unknown };

/** Asks for money, and tells how that ended, also someone who has left the screen meanwhile. */
export function useWithdrawal(programme: Programme) {
  const sending = useSending(programme);
  const isUnclear = sending === 'unclear' || sending === 'checking';
  const newest = useNewestWithdrawal(programme, isUnclear);
  const [ending, setEnding] = useState<Ending>();
  const whereabouts = usePresence();
  useEffect(() => void recallSending(programme), [programme]);

  async function request(cents: number) {
    if (isResting(sendingOf(programme))) return;
    setEnding(undefined);
    const begun = Date.now();
    const seen = newest.data === undefined ? undefined : (newest.data?.id ?? '');
    const end = await requestWithdrawal(programme, cents, seen).catch((failure: unknown) => ({ failure }));
    const presence = whereabouts();
    if (presence === 'gone') return;
    readMoney(programme);
    // After a long wait, another amount may stand on the screen, or be under way.
    const isLate = Date.now() - begun >= patienceMs;
    if (presence === 'here' && !isLate) return setEnding(end);
    if (presence === 'here' && end === 'unclear') return;
    const title = `${t(programmeTexts[programme].withdraw)} · ¥${yuan(cents)}`;
    void dialog.alert(endingText(t, end), { title });
  }

  const isAccepted = ending === 'accepted';
  return {
    /** Where nobody knows about the last request, the newest one is there to be seen before another goes out. */
    isUnclear,
    newest,
    isAccepted,
    /** Nothing can be asked for now. */
    isResting: isResting(sending) || isAccepted,
    canRequest:
      sending === 'none' || (sending === 'unclear' && newest.data !== undefined && !newest.isFetching),
    /** Why the request did not go through, for as long as that is true of what stands on the screen. */
    problem: ending && ending !== 'accepted' && ending !== 'unclear' ? ending : undefined,
    request,
    forget: () => setEnding((last) => (last === 'accepted' ? last : undefined)),
  };
}

export function endingText(t: Translate, ending: Ending): string {
  if (typeof ending === 'object') return errorText(t, ending.failure);
  const keys = {
    accepted: 'distribution.applied',
    unclear: 'distribution.unclear',
    newer: 'distribution.newer',
  } as const;
  return t(keys[ending]);
}
