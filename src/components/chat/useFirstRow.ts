import { useState } from 'react';

import type { ChatMessageView } from '@/lib/chat';

/** How many rows show at first, and how many more when the reader comes near the first of them. */
const rowsAtOnce = 20;

/**
 * The place of the first row that shows, and the way to show older ones. What was shown once stays, whatever follows
 * it or is found before it.
 */
export function useFirstRow(
  rows: readonly Pick<ChatMessageView, 'id'>[],
): [first: number, showOlder: () => void] {
  const [held, setHeld] = useState<{ id: number; place: number }>();
  const latest = Math.max(0, rows.length - rowsAtOnce);
  const found = rows.findIndex(({ id }) => id === held?.id);
  // It may be gone only for as long as the server has not refused to delete it.
  const first = Math.min(found < 0 ? (held?.place ?? latest) : found, latest);

  function hold(place: number) {
    const row = rows[place];
    if (row) setHeld({ id: row.id, place });
  }
  if (!held || (found >= 0 && held.place !== first)) hold(first);
  return [first, () => hold(Math.max(0, first - rowsAtOnce))];
}
