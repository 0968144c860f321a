import { isRefusal, serverNow } from '@/lib/http';

/**
 * Makes something once, although the answer may get lost on the way: the next try then first looks whether it is there.
 * `find` gets what was wanted, and since when in seconds it can have been made.
 */
export function makeOnce<Wish, Made>(
  make: (wish: Wish) => Promise<Made>,
  find: (wish: Wish, since: number) => Promise<Made | undefined>,
) {
  let unclearSince: number | undefined;

  return async (wish: Wish): Promise<Made> => {
    const found = unclearSince === undefined ? undefined : await find(wish, unclearSince);
    if (found !== undefined) {
      unclearSince = undefined;
      return found;
    }
    unclearSince ??= Math.floor(serverNow() / 1000);
    try {
      const made = await make(wish);
      unclearSince = undefined;
      return made;
    } catch (error) {
      if (isRefusal(error)) unclearSince = undefined;
      throw error;
    }
  };
}
