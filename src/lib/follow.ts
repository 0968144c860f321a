interface Job<State> {
  /** Asks how far the job is. */
  read: () => Promise<State>;
  /** Takes each answer. Gives the milliseconds until the next question, or null once the job has ended. */
  next: (state: State) => number | null;
  /** The same after a question that failed: null gives up. */
  retry: (error: unknown) => number | null;
  /** How many questions at most, with those that fail. */
  limit?: number;
  /** Ends it early. An answer that comes later is dropped. */
  signal?: AbortSignal;
}

/** Follows a job on the server until it ends, one question after the other. */
export async function follow<State>({ read, next, retry, limit = Infinity, signal }: Job<State>) {
  const unlessOver =
    <Answer>(take: (answer: Answer) => number | null) =>
    (answer: Answer) =>
      signal?.aborted ? null : take(answer);

  for (let asked = 1; !signal?.aborted; asked += 1) {
    const waitMs = await read().then(unlessOver(next), unlessOver(retry));
    if (waitMs === null || asked >= limit) return;
    await pause(waitMs, signal);
  }
}

/** Ends early when the signal does. */
export function pause(ms: number, signal?: AbortSignal): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer);
      signal?.removeEventListener('abort', end);
      resolve();
    };
    const timer = setTimeout(end, ms);
    signal?.addEventListener('abort', end);
  });
}
