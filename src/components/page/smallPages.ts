import { AppState } from 'react-native';

const pause = 2000;
/** What draws a large diagram on a cheap phone takes some seconds too. */
const patience = 10_000;

/**
 * A page can hold small pages that models wrote, and the script of one that never ends stops all of it. This notices,
 * and has the page loaded again without that one.
 */
export function createWatch() {
  /** The small pages that run; the last one that was opened or touched is the likeliest culprit. */
  let running: string[] = [];
  const closed: string[] = [];
  let begunAt = 0;
  let heardAt = 0;
  let lookedAt = 0;
  let timer: ReturnType<typeof setInterval> | undefined;

  function look(ask: () => void, reload: () => void) {
    const now = Date.now();
    // Neither page nor app get on while they are out of sight.
    const wasAway = now - lookedAt > 2 * pause || AppState.currentState === 'background';
    lookedAt = now;
    if (wasAway) heardAt = now;
    if (now - heardAt < patience) ask();
    else {
      blame();
      reload();
    }
  }

  function blame() {
    closed.push(...running.slice(-1));
    stop();
  }

  function stop() {
    clearInterval(timer);
    timer = undefined;
    running = [];
  }

  return {
    closed,
    stop,
    /** A small page begins to run, or is touched. `ask` makes the page answer, and `reload` loads it anew. */
    begin(page: string, ask: () => void, reload: () => void) {
      running = [...running.filter((one) => one !== page), page];
      begunAt = heardAt = lookedAt = Date.now();
      timer ??= setInterval(() => look(ask, reload), pause);
    },
    hear(isBusy: boolean) {
      heardAt = Date.now();
      if (!isBusy) stop();
    },
    /** The system has ended the page: to save memory, or soon after a small page began, for what that one did. */
    lose() {
      if (Date.now() - begunAt < 60_000 && AppState.currentState !== 'background') blame();
      else stop();
    },
  };
}
