import { post } from './bridge';
import { whenNear } from './nearby';
import { errorNote } from './note';

/** The small pages that run, by their frames. */
const running = new Map<Element, string>();
/** Those that once brought the whole page to a stop. */
let closed: readonly string[] = [];

/** Ends when the small page that was opened last has loaded. */
let lastOpened = Promise.resolve();

/** Each opens when the reader comes near it, one after the other: where all stops, the last one is to blame. */
export function openSmallPages(root: Element) {
  for (const frame of root.querySelectorAll<HTMLIFrameElement>('iframe[data-page]')) {
    if (!closed.includes(frame.dataset.page ?? '')) {
      whenNear(frame, () => (lastOpened = lastOpened.then(() => open(frame))));
    } else frame.replaceWith(errorNote(frame.dataset.failure ?? ''));
  }
}

async function open(frame: HTMLIFrameElement) {
  if (!frame.isConnected) return;
  const { page = '' } = frame.dataset;
  frame.removeAttribute('data-page');
  running.set(frame, page);
  post({ type: 'page_runs', page });
  const loaded = new Promise((resolve) => {
    frame.onload = resolve;
    // Pictures may keep it waiting.
    setTimeout(resolve, 2000);
  });
  frame.srcdoc = page;
  await loaded;
}

/** Whoever taps a small page makes it the likeliest one to stop everything. */
window.addEventListener('blur', () => {
  const page = document.activeElement && running.get(document.activeElement);
  if (page) post({ type: 'page_runs', page });
});

window.addEventListener('message', ({ source, data }) => {
  if (data?.type !== 'iframe-resize' || typeof data.height !== 'number') return;
  for (const frame of running.keys()) {
    if (frame instanceof HTMLIFrameElement && frame.contentWindow === source)
      frame.style.height = `${Math.min(data.height, 10_000)}px`;
  }
});

/** For the app: a script that never ends stops this page too, so only the app can notice. */
export const frameCalls = {
  closeSmallPages: (pages: string[]) => void (closed = pages),
  answer() {
    for (const frame of running.keys()) if (!frame.isConnected) running.delete(frame);
    post({ type: 'page_answer', isBusy: running.size > 0 });
  },
};
