import type { Translate } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { refusalText } from '@/lib/http';

import { failedRowsNote } from './assignments';
import { revokeAll } from './queries';

/** Takes back what students were given, once the teacher agrees. What fails can be tried again at once. */
export function askToRevoke(t: Translate, ids: readonly number[], message: string): Promise<boolean> {
  let left = ids;
  return dialog.confirm({
    title: t('teacher.revoke'),
    message,
    confirmText: t('teacher.revoke'),
    destructive: true,
    action: async () => {
      const { failed, error } = await revokeAll(left);
      left = failed;
      if (failed.length) throw error;
    },
    explain(error) {
      const reason = refusalText(t, error, 'teacher.err_', t('teacher.err_generic'));
      if (ids.length === 1) return reason;
      const n = left.length;
      const count = t('teacher.op_partial_fail', { n });
      return [count, reason, t('teacher.failed_rows', { ids: failedRowsNote(left) })].join(' · ');
    },
  });
}
