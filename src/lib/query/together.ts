interface Part {
  data: unknown;
  error: Error | null;
  isFetching: boolean;
  refetch: () => Promise<unknown>;
}

/** Several queries as one: there once all of them are, and failed where one has. */
export const together = (...queries: readonly Part[]) => ({
  data: queries.every(({ data }) => data !== undefined) || undefined,
  error: queries.find(({ error }) => error)?.error ?? null,
  isFetching: queries.some(({ isFetching }) => isFetching),
  refetch: () => Promise.all(queries.map((query) => query.refetch())),
});
