const page = document.documentElement;

/** Changes what stands above the reader without moving what they look at: the first of the `items` in view. */
export function keepPlace(items: Iterable<Element>, change: () => void) {
  const seen = [...items].find((item) => item.getBoundingClientRect().bottom > 0);
  const before = seen?.getBoundingClientRect().top ?? 0;
  // Browsers try to do the same by themselves, but not at the very top.
  page.style.overflowAnchor = 'none';
  change();
  if (seen?.isConnected) window.scrollBy(0, seen.getBoundingClientRect().top - before);
  requestAnimationFrame(() => (page.style.overflowAnchor = ''));
}
