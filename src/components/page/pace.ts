/**
 * Runs what is to be shown on the next frame, but a slow action only as often as a quarter of the time allows, so that
 * the phone stays usable. Gives what calls the action off.
 */
export function createPace() {
  let restsUntil = 0;
  return (action: () => void) => {
    let frame = 0;
    const run = () => {
      const began = performance.now();
      action();
      const ended = performance.now();
      restsUntil = ended + 3 * (ended - began);
    };
    const begin = () => void (frame = requestAnimationFrame(run));
    const rest = restsUntil - performance.now();
    const timer = rest > 0 ? setTimeout(begin, rest) : begin();
    return () => {
      clearTimeout(timer ?? undefined);
      cancelAnimationFrame(frame);
    };
  };
}
