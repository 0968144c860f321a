const waiting = new WeakMap<Element, () => void>();

const observer = new IntersectionObserver(
  (entries) => {
    for (const { isIntersecting, target } of entries) {
      if (!isIntersecting) continue;
      observer.unobserve(target);
      waiting.get(target)?.();
    }
  },
  { rootMargin: '50%' },
);

/** Runs the action once, when the reader comes near the element. */
export function whenNear(element: Element, action: () => void) {
  waiting.set(element, action);
  observer.observe(element);
}
