import { useEffect } from 'react';

import { LoadingView } from '@/components/ui/LoadingView';
import { useTranslation } from '@/i18n';
import { isActive, jobProgressText, useJob, type JobKind } from '@/lib/jobs';

interface JobProgressProps {
  kind: JobKind;
  group: 'exam' | 'lesson';
  /** Empty where nobody can follow the job. */
  turnId: string;
  /** Stands below what the server does now. */
  note?: string;
  /** The job has ended, or can't be followed: its record tells more. */
  onNews: () => Promise<unknown>;
}

/** Follows what the server is making, in place of what is not there yet. */
export function JobProgress({ kind, group, turnId, note, onNews }: JobProgressProps) {
  const { t } = useTranslation();
  const { state, attach } = useJob(kind);
  useEffect(() => {
    if (turnId) void attach(turnId);
  }, [attach, turnId]);

  const hasEnded = state.phase === 'ready' || state.phase === 'failed';
  useEffect(() => {
    if (hasEnded) void onNews();
  }, [hasEnded, onNews]);

  const progress = jobProgressText(
    t,
    group,
    isActive(state) ? state : { stage: 'resuming', done: 0, total: 0 },
  );
  return <LoadingView message={[progress, note].filter(Boolean).join('\n')} />;
}
