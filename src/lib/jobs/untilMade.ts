import type { Query } from '@tanstack/react-query';

/** Reads a record again until it is made, ever more seldom: news of its job may get lost. */
export const untilMade = <Made extends { status: string }>({ state }: Query<Made>): number | false =>
  state.data?.status === 'generating' && Math.min(3000 * 1.3 ** state.dataUpdateCount, 30_000);
