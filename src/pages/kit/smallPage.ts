/**
 * A page of its own, also where the model wrote only what stands in one. The build leaves our scripts in it as they are,
 * so they are written for the oldest web view.
 */
export const smallPage = (source: string) =>
  `<!doctype html><base href="about:srcdoc"><script>{${frameScript}${standIns}}</script>${source.replace(/^\s*<!doctype[^>]*>/i, '')}`;

/**
 * Links to places in such a page work. The others do nothing, since it may not lead anywhere else. Its frame gets as
 * high as its content. What grows right after the frame may only follow it, and would do so without end.
 */
const frameScript = `
addEventListener('click', (event) => {
  if (event.target.closest('a:not([href^="#"])')) event.preventDefault();
});
let told = 0;
let excess = 0;
let frame = innerHeight;
let resizedAt = -Infinity;
let followed = 0;
let timer;
const look = () => {
  // The event comes later than what it changes.
  if (innerHeight !== frame) resizedAt = performance.now();
  frame = innerHeight;
};
addEventListener('resize', look);
addEventListener('DOMContentLoaded', () => {
  const { documentElement: page, body } = document;
  const measure = () => Math.ceil(Math.max(page.getBoundingClientRect().height, body.scrollHeight));
  const tell = () => {
    told = measure();
    excess = told - innerHeight;
    parent.postMessage({ type: 'iframe-resize', height: told }, '*');
  };
  const observer = new ResizeObserver(() => {
    look();
    clearTimeout(timer);
    const height = measure();
    const rest = resizedAt + 200 - performance.now();
    if (rest <= 0) followed = 0;
    if (height < told || (height > told && rest <= 0)) tell();
    else if (height > told && followed < 3) {
      timer = setTimeout(() => {
        // What still exceeds the frame by as much as before is made by it.
        followed += measure() - innerHeight === excess ? 3 : 1;
        tell();
      }, rest);
    }
  });
  observer.observe(page);
  observer.observe(body);
});
`;

/**
 * Such a page can't send forms, keep anything or open dialogs. It gets what comes closest: the event of a form that is
 * handed in, a storage that lasts as long as the page, and notes that the next tap closes.
 */
const standIns = `
HTMLFormElement.prototype.requestSubmit = function (submitter) {
  const event = new Event('submit', { bubbles: true, cancelable: true });
  event.submitter = submitter;
  if (this.noValidate || this.reportValidity()) this.dispatchEvent(event);
};
addEventListener('click', (event) => {
  const button = event.target.closest('button, input');
  if (event.defaultPrevented || !button || !button.form || !/submit|image/.test(button.type)) return;
  event.preventDefault();
  button.form.requestSubmit(button);
});
for (const name of ['localStorage', 'sessionStorage']) {
  const items = Object.create(null);
  const storage = {
    getItem: (key) => (key in items ? items[key] : null),
    setItem: (key, value) => void (items[key] = String(value)),
    removeItem: (key) => void delete items[key],
    clear: () => Object.keys(items).forEach(storage.removeItem),
    key: (index) => Object.keys(items)[index] || null,
    get length() { return Object.keys(items).length; },
  };
  const value = new Proxy(items, {
    get: (_, key) => (key in storage ? storage : items)[key],
    set: (_, key, item) => Reflect.set(items, key, String(item)),
  });
  Object.defineProperty(window, name, { value });
}
const note = document.createElement('div');
note.setAttribute('role', 'alert');
note.style.cssText = 'all: initial; position: fixed; z-index: 2147483647; left: 16px; right: 16px; margin: auto;' +
  'box-sizing: border-box; width: fit-content; max-height: 100%; padding: 12px 18px; overflow: auto;' +
  'border-radius: 12px; background: #1e293b; box-shadow: 0 0 0 1px rgba(255, 255, 255, 0.4);' +
  'color: #fff; font: 16px/1.5 sans-serif; white-space: pre-line; overflow-wrap: break-word';
note.onclick = (event) => event.stopPropagation();
const lines = new Set();
let alertedAt = 0;
window.alert = (text = '') => {
  alertedAt = performance.now();
  note.textContent = [...lines.add(String(text))].join('\\n');
  document.documentElement.append(note);
  // The frame may be higher than the screen. So the note first fills it, and then goes to the middle of what is seen.
  Object.assign(note.style, { top: 0, height: '100%', opacity: 0 });
  place.observe(note);
};
const place = new IntersectionObserver(([{ intersectionRect: seen }]) => {
  place.disconnect();
  note.style.height = 'auto';
  const { offsetHeight: height } = note;
  const top = Math.min(seen.top + (seen.height - height) / 2, innerHeight - height);
  Object.assign(note.style, { top: Math.max(0, top) + 'px', opacity: 1 });
});
// Games often tell who won and load their page anew, which would take the note away.
addEventListener('beforeunload', () => (window.name = note.isConnected ? note.textContent : ''));
if (window.name) alert(window.name);
// Nobody can be asked. Some pages go on asking until they hear a yes, others until they hear a no.
let agreed = false;
window.confirm = () => (agreed = !agreed);
for (const name of ['click', 'keydown'])
  addEventListener(name, ({ key, timeStamp }) => {
    agreed = false;
    // The tap that brought the note may still be under way.
    if ((key && key !== 'Escape') || timeStamp < alertedAt + 500) return;
    note.remove();
    lines.clear();
  }, true);
`;
