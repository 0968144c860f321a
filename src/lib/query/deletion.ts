import { useMutation, type QueryKey } from '@tanstack/react-query';

import { reread, showChange } from './client';

/**
 * Deletes rows of the lists whose keys begin so. They are gone as soon as the server has accepted it; where it failed,
 * the list tells what is left.
 */
export const useDeletion = <Row, Key extends string | number>(
  queryKey: QueryKey,
  mutationFn: (key: Key) => Promise<unknown>,
  keyOf: (row: Row) => Key,
) =>
  useMutation({
    mutationFn,
    onSuccess: (_, gone) => showChange<Row[]>(queryKey, (rows) => rows.filter((row) => keyOf(row) !== gone)),
    onError: () => void reread(queryKey),
  });
