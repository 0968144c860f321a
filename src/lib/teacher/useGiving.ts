import { useMutation } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';

import { reloadGiven } from './changes';
import { failureText, giveOut, type FailedGift, type Gift, type Given } from './giving';
/** Gives things out, and tells what failed, also someone who has left the screen meanwhile. */
export function useGiving() {
  const [given, setGiven] = useState<Given>();
  const { mutateAsync, isPending } = useMutation({ mutationFn: giveOut, onSuccess: reloadGiven });
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);

  async function give(gifts: readonly Gift[]) {
    const { succeeded, failures } = await mutateAsync(gifts);
    if (isOpen.current) setGiven({ succeeded: succeeded + (given?.succeeded ?? 0), failures });
    else if (failures.length && (await askToRetry(failures))) await give(failures.map(({ gift }) => gift));
  }
  return { given, isPending, give };
}

const askToRetry = (failures: readonly FailedGift[]) =>
  dialog.confirm({
    title: t('teacher.result_failed', { n: failures.length }),
    message: failures.map((failure) => `${failure.gift.item.title} — ${failureText(t, failure)}`).join('\n'),
    cancelText: t('common.close'),
    confirmText: t('teacher.retry_failed'),
  });
