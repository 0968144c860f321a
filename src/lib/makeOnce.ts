import { isRefusal, serverNow } from '@/lib/http';
import { onUserChange } from '@/lib/session';

/** Since when a wish can have come true without an answer, in seconds. */
const unclear = new Map<string, number>();
onUserChange(() => unclear.clear());
let makers = 0;

/**
 * Makes something once, although the answer may get lost on the way: whoever then tries the same again first looks
 * whether it is there. `find` gets what was wanted, and since when in seconds it can have been made.
 */
export function makeOnce<Wish, Made, Found>(
  make: (wish: Wish) => Promise<Made>,
  find: (wish: Wish, since: number) => Promise<Found | undefined>,
) {
  const maker = (makers += 1);

  return async (wish: Wish): Promise<Made | Found> => {
    const key = `${maker} ${JSON.stringify(wish)}`;
    const since = unclear.get(key);
    const found = since === undefined ? undefined : await find(wish, since);
    if (found === undefined) unclear.set(key, since ?? Math.floor(serverNow() / 1000));
    try {
      const made = found ?? (await make(wish));
      unclear.delete(key);
      return made;
    } catch (error) {
      if (isRefusal(error)) unclear.delete(key);
      throw error;
    }
  };
}
