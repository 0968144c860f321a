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
  window.addEventListener(
    'scroll',
    () => {
      if (isAtEnd()) follows = true;
      if (window.scrollY < 2 * window.innerHeight) onNearStart();
    },
    { passive: true },
  );
  // Pictures and fonts that arrive late make the page longer.
  new ResizeObserver(() => scrollToEnd()).observe(document.body);
}
