/** A browser has gone back by the time it says so: the page's place is added anew, before the router hears of it. */
export function takeBackButton(onBack: () => void): () => void {
  const { state } = window.history;
  const address = window.location.href;
  const onLeave = (event: PopStateEvent) => {
    event.stopImmediatePropagation();
    window.history.pushState(state, '', address);
    onBack();
  };
  window.addEventListener('popstate', onLeave, { capture: true });
  return () => window.removeEventListener('popstate', onLeave, { capture: true });
}

export function holdPage(): () => void {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault();
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
