interface Taker {
  onBack: () => void;
  /** Where the page stays when it is taken. */
  here: { state: unknown; address: string };
}

/** Whoever asked last answers the browser's back button. */
const takers: Taker[] = [];
const whereWeAre = (): Taker['here'] => ({ state: window.history.state, address: window.location.href });

// When a screen is left inside the app, the router takes the browser along, which is no press on its button.
let routerWentAt = -Infinity;
const go = window.history.go.bind(window.history);
window.history.go = (steps) => {
  routerWentAt = performance.now();
  go(steps);
};

// Listeners are called in the order in which they came: `index.ts` loads this one before the router's.
window.addEventListener('popstate', (event) => {
  const isRouter = performance.now() - routerWentAt < 1000;
  routerWentAt = -Infinity;
  const taker = takers.at(-1);
  if (!taker) return;
  if (isRouter) {
    taker.here = whereWeAre();
    return;
  }
  event.stopImmediatePropagation();
  // The browser has gone back by now, so the page gets its place anew.
  window.history.pushState(taker.here.state, '', taker.here.address);
  taker.onBack();
});

export function takeBackButton(onBack: () => void): () => void {
  const taker = { onBack, here: whereWeAre() };
  takers.push(taker);
  return () => void takers.splice(takers.indexOf(taker), 1);
}

export function holdPage(): () => void {
  const ask = (event: BeforeUnloadEvent) => event.preventDefault();
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}
