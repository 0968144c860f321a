/** The page's end of the wire to its `PageView`. */

interface Call {
  name: string;
  args: unknown[];
}

declare global {
  interface Window {
    ReactNativeWebView?: { postMessage(text: string): void };
    /** How the app on a phone calls the page. */
    callPage?: (calls: Call[]) => void;
  }
}

const secretHolder = document.querySelector<HTMLMetaElement>('meta[name="page-secret"]');
const secret = secretHolder?.content;
secretHolder?.remove();

/** Tells the app something. The secret shows that it was this page, not a frame inside it. */
export function post(message: object) {
  const text = JSON.stringify({ secret, message });
  if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(text);
  else if (window.parent !== window) window.parent.postMessage(text, '*');
}

/** Lets the app call these functions from now on. Call it once, when the page can do its work. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- each function names its own arguments
export function servePage(functions: Record<string, (...args: any[]) => void>) {
  const perform = (calls: Call[]) => {
    for (const { name, args } of calls) functions[name]?.(...args);
  };
  window.callPage = perform;
  window.addEventListener('message', (event) => {
    if (event.source === window.parent && window.parent !== window) perform(event.data as Call[]);
  });
  document.addEventListener('click', followLink);
  post({ type: 'page_ready' });
}

/** A page never leaves: links open outside, and those to a place in the page scroll there. */
function followLink(event: MouseEvent) {
  // Diagrams stand in trees of their own, out of which an event names only the whole.
  const link = event
    .composedPath()
    .find((node): node is Element => node instanceof Element && node.matches('a, area'));
  if (!link) return;
  event.preventDefault();
  const address = link.getAttribute('href') ?? link.getAttribute('xlink:href') ?? '';
  if (address.startsWith('#')) document.getElementById(decodeURI(address.slice(1)))?.scrollIntoView();
  else if (/^https?:/i.test(address)) post({ type: 'page_link', url: address });
}
