/** Whoever asked last answers the browser's back button. */
const takers: (() => void)[] = [];

// Listeners are called in the order in which they came: `index.ts` loads this one before the router's.
window.addEventListener('popstate', (event) => {
  const take = takers.at(-1);
  if (!take) return;
  event.stopImmediatePropagation();
  take();
});

export function takeBackButton(onBack: () => void): () => void {
  const { state } = window.history;
  const address = window.location.href;
  const take = () => {
    // The browser has gone back by now, so the page gets its place anew.
    window.history.pushState(state, '', address);
    onBack();
  };
  takers.push(take);
  return () => void takers.splice(takers.indexOf(take), 1);
}

export function holdPage(): () => void {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault();
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
