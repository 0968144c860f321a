/** New text comes into view as long as the reader follows it, which only their own hand ends. */
let follows = true;

const page = document.documentElement;
const place = () => ({ top: window.scrollY, end: page.scrollHeight - window.innerHeight });
/** Where the page stood last: what differs from it is the reader's doing. */
let last = place();

export function scrollToEnd(force = false) {
  if (!force && !follows) return;
  follows = true;
  window.scrollTo(0, page.scrollHeight);
  last = place();
}

/** For taps that change the page under the reader's finger. */
export const stay = () => (follows = false);

export function watchReader(onNearStart: () => void) {
  window.addEventListener(
    'scroll',
    () => {
      const now = place();
      // A page that can't be scrolled as far as before moves up by itself.
      if (now.top < last.top && now.end >= last.end) follows = false;
      else if (now.end - now.top <= 48) follows = true;
      last = now;
      if (now.top < 2 * window.innerHeight) onNearStart();
    },
    { passive: true },
  );
  // Pictures and fonts that arrive late make the page longer, and a keyboard leaves less room for it.
  new ResizeObserver(() => scrollToEnd()).observe(document.body);
  window.addEventListener('resize', () => scrollToEnd());
}
