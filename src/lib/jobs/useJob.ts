import { useEffect, useState } from 'react';

import type { JobKind } from './job';
import { createJob } from './run';

/** A job of a screen. It goes on when the screen closes, and can be followed again by its turn. */
export function useJob(kind: JobKind) {
  const [job] = useState(() => createJob(kind));
  useEffect(() => job.close, [job]);
  return { ...job, state: job.state.useValue() };
}
