/** Where the reader is. New text comes into view as long as they follow it, which only their own hand ends. */
let follows = true;

const page = document.documentElement;
const restBelow = () => page.scrollHeight - window.innerHeight - window.scrollY;
const isAtEnd = () => restBelow() <= 48;

export function scrollToEnd(force = false) {
  if (!force && !follows) return;
  follows = true;
  window.scrollTo(0, page.scrollHeight);
}

/** For taps that change the page under the reader's finger. */
export const stay = () => (follows = false);

/** Changes rows without moving what the reader looks at. */
export function keepPlace(change: () => void) {
  const rows = document.querySelectorAll('#messages > .msg-row');
  const seen = [...rows].find((row) => row.getBoundingClientRect().bottom > 0);
  const before = seen?.getBoundingClientRect().top ?? 0;
  // Browsers try to do the same by themselves, but not at the very top.
  page.style.overflowAnchor = 'none';
  change();
  if (seen?.isConnected) window.scrollBy(0, seen.getBoundingClientRect().top - before);
  requestAnimationFrame(() => (page.style.overflowAnchor = ''));
}

export function watchReader(onNearStart: () => void) {
  const noteGesture = () => (follows = isAtEnd());
  window.addEventListener('touchmove', noteGesture, { passive: true });
  window.addEventListener('wheel', noteGesture, { passive: true });
  let last = { top: 0, height: 0 };
  window.addEventListener(
    'scroll',
    () => {
      const now = { top: window.scrollY, height: page.scrollHeight };
      // A bar that is dragged and keys that are pressed lead up as well; a page that got shorter does not.
      if (isAtEnd()) follows = true;
      else if (now.top < last.top && now.height >= last.height) follows = false;
      last = now;
      if (window.scrollY < 2 * window.innerHeight) onNearStart();
    },
    { passive: true },
  );
  // Pictures and fonts that arrive late make the page longer, and a keyboard leaves less room for it.
  new ResizeObserver(() => scrollToEnd()).observe(document.body);
  window.addEventListener('resize', () => scrollToEnd());
}
