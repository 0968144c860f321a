/** `removed` rows at `index` give way to `rows`. */
interface RowChange {
  index: number;
  removed: number;
  rows: string[];
}

/**
 * The steps from one list of rows to the next, in order. Rows that stay the same are in none of them, so that
 * their drawings, frames and half-written answers live on.
 */
export function rowChanges(before: readonly string[], after: readonly string[]): RowChange[] {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;

  const changes: RowChange[] = [];
  const replaced = shorter - end;
  for (let index = start; index < replaced; index += 1) {
    if (before[index] !== after[index]) changes.push({ index, removed: 1, rows: [after[index] ?? ''] });
  }
  const removed = before.length - end - replaced;
  const rows = after.slice(replaced, after.length - end);
  if (removed > 0 || rows.length > 0) changes.push({ index: replaced, removed, rows });
  return changes;
}
