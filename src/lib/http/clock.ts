/** How far the server's clock is ahead of this device's, in milliseconds, once an answer has told. */
let ahead: number | undefined;

/** Every answer of the server bears its time, in whole seconds. */
export function readClock({ headers }: Response) {
  const time = Date.parse(headers.get('date') ?? '');
  if (Number.isNaN(time)) return;
  const now = time - Date.now();
  // Seconds are cut off and answers take their way, so of times that lie close together the latest is right.
  ahead = ahead !== undefined && Math.abs(now - ahead) < 3000 ? Math.max(ahead, now) : now;
}

/** The time by the server's clock, for what ends at a moment that the server has set. */
export const serverNow = () => Date.now() + (ahead ?? 0);
