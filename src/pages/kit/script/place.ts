const page = document.documentElement;

/** An element, or a piece of text that stays in the page. */
interface Item {
  getBoundingClientRect(): DOMRect;
  isConnected?: boolean;
}

/** Changes what stands above the reader without moving what they look at: the first of the `items` in view. */
export function keepPlace(items: Iterable<Item>, change: () => void) {
  const seen = [...items].find((item) => item.getBoundingClientRect().bottom > 0);
  const before = seen?.getBoundingClientRect().top ?? 0;
  // Browsers try to do the same by themselves, but not at the very top.
  page.style.overflowAnchor = 'none';
  change();
  if (seen && seen.isConnected !== false) window.scrollBy(0, seen.getBoundingClientRect().top - before);
  requestAnimationFrame(() => (page.style.overflowAnchor = ''));
}
