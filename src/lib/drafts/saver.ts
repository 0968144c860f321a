interface SaverOptions<Value> {
  save: (value: Value) => Promise<unknown>;
  /** How long a change waits for others that come after it. */
  delayMs: number;
  /** Whether each further change starts that wait anew. */
  restarts?: boolean;
  /** Hears why a save failed. The value is saved with the next change, or after another wait. */
  onError?: (error: unknown) => void;
}

/** Saves what changes: never two at a time, and always the newest. */
export function createSaver<Value>({ save, delayMs, restarts = false, onError }: SaverOptions<Value>) {
  let unsaved: { value: Value } | undefined;
  let running: Promise<void> | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let inHurry = false;
  let isLocked = false;
  let isLeft = false;

  function stopWaiting() {
    clearTimeout(timer);
    timer = undefined;
  }

  function wait() {
    if (restarts) stopWaiting();
    if (!unsaved || isLocked || isLeft) return;
    timer ??= setTimeout(() => {
      timer = undefined;
      // A save that still runs begins the next wait when it ends.
      if (!running) void flush();
    }, delayMs);
  }

  async function run() {
    do {
      stopWaiting();
      inHurry = false;
      const next = unsaved;
      unsaved = undefined;
      if (next) await save(next.value).catch((error: unknown) => failed(next, error));
    } while (inHurry && !isLocked);
    running = undefined;
    wait();
  }

  function failed(value: { value: Value }, error: unknown) {
    unsaved ??= value;
    onError?.(error);
  }

  /** Saves at once what is unsaved. Done when nothing runs any more. */
  function flush(): Promise<void> {
    if (unsaved && !isLocked) {
      inHurry = true;
      running ??= run();
    }
    return running ?? Promise.resolve();
  }

  return {
    mark(value: Value) {
      unsaved = { value };
      wait();
    },
    flush,
    hasUnsaved: () => unsaved !== undefined,
    lock() {
      isLocked = true;
      stopWaiting();
    },
    unlock() {
      isLocked = false;
      if (isLeft) void flush();
      else wait();
    },
    /** Saves once more, and from then on no longer tries again by itself. */
    leave() {
      isLeft = true;
      return flush();
    },
  };
}
