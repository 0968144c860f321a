import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { t } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { usePresence } from '@/lib/presence';
import type { TeacherStudent } from '@/lib/teacher/classes/client';

import { failureLines, giveOut, type FailedGift, type Gift, type Given } from './giveOut';
import { reloadGiven } from './queries';

/** Gives things out, and tells what failed, also someone who has left the screen meanwhile. */
export function useGiving(students: readonly TeacherStudent[]) {
  const [given, setGiven] = useState<Given>();
  const { mutateAsync, isPending } = useMutation({ mutationFn: giveOut, onSuccess: () => reloadGiven() });
  const whereabouts = usePresence();

  async function give(gifts: readonly Gift[]) {
    const { succeeded, failures } = await mutateAsync(gifts);
    const presence = whereabouts();
    if (presence === 'here') setGiven({ succeeded: succeeded + (given?.succeeded ?? 0), failures });
    if (presence === 'away' && failures.length && (await askToRetry(failures))) {
      await give(failures.map(({ gift }) => gift));
    }
  }

  function askToRetry(failures: readonly FailedGift[]) {
    const reasons = failures.map((failure) =>
      [failure.gift.item.title, ...failureLines(t, failure, students)].join('\n'),
    );
    return dialog.confirm({
      title: t('teacher.result_failed', { n: failures.length }),
      message: reasons.join('\n\n'),
      cancelText: t('common.close'),
      confirmText: t('teacher.retry_failed'),
    });
  }
  return { given, isPending, give };
}
