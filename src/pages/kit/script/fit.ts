import '@/pages/kit/wide.css';

/** Texts with formulas, lists and tables. */
const selector = '.content, .option > span';
/** How many letters wide each was when it was last fitted. */
const widths = new WeakMap<Element, number>();
/** The formulas that were measured, so that an answer on its way costs no more the longer it gets. */
let measured = new WeakSet<Element>();

/** A text unfolds, or the screen is turned. */
const observer = new ResizeObserver((entries) => fit(entries.map(({ target }) => target)));

// Formulas bring their own letters, which come a moment after them.
document.fonts.addEventListener('loadingdone', () => {
  measured = new WeakSet();
  fit([...document.querySelectorAll(selector)]);
});

/** Makes room for what is wide in the new texts of the page, and lets the reader move what is wider still. */
export function fitTexts() {
  const texts = [...document.querySelectorAll(selector)].filter((text) => !widths.has(text));
  fit(texts);
  for (const text of texts) observer.observe(text);
}

/** The page is measured for all texts at once: each change in between would have it laid out anew. */
export function fit(texts: Element[]) {
  for (const text of texts) {
    for (const list of text.querySelectorAll('ol')) makeRoomForNumbers(list);
    for (const cell of text.querySelectorAll<HTMLElement>('th, td')) makeRoomForWords(cell);
  }
  const formulas = texts.flatMap(findFormulas);
  for (const { formula } of formulas) {
    measured.add(formula);
    formula.classList.remove('wide');
  }
  // They stand by themselves. The others stay as they are: a box that can be moved leaves its line.
  const wide = formulas.filter(
    ({ formula, end }) =>
      formula.getBoundingClientRect().right > end + 1 && !formula.closest('.katex-display, table, pre'),
  );
  for (const { formula } of wide) formula.classList.add('wide');
}

function makeRoomForNumbers(list: HTMLOListElement) {
  const last = list.start + list.children.length - 1;
  const numbers = [...list.querySelectorAll<HTMLLIElement>(':scope > li[value]')].map(({ value }) => value);
  const digits = String(Math.max(last, ...numbers)).length;
  if (digits > 1) list.style.paddingLeft = `${0.6 * (digits + 1)}em`;
}

/** Chinese can break behind each character, and a table would rather do that than be moved. */
function makeRoomForWords(cell: HTMLElement) {
  if (cell.style.minWidth) return;
  const length = (cell.textContent ?? '').replace(/[\0-\u02ff]{2}/g, '一').length;
  // Four such columns fit on a phone.
  cell.style.minWidth = `calc(${Math.min(length, 5)}em + 19px)`;
}

/** Those of a text that may no longer fit, and where it ends. */
function findFormulas(text: Element) {
  const { width, right: end } = text.getBoundingClientRect();
  const letters = width / parseFloat(getComputedStyle(text).fontSize);
  const isChanged = widths.get(text) !== letters;
  widths.set(text, letters);
  return [...text.querySelectorAll('.katex')]
    .filter((formula) => isChanged || !measured.has(formula))
    .map((formula) => ({ formula, end }));
}
