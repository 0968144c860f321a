import '@/pages/kit/wide.css';

/** Texts with formulas, lists and tables. */
const texts = '.content, .option > span';
/** How many letters wide each was when it was last fitted. */
const widths = new WeakMap<Element, number>();

/** Runs before a text shows, and whenever its size has changed: it grew, unfolded, or the screen was turned. */
const observer = new ResizeObserver((entries) => {
  for (const { target } of entries) fit(target);
});

/** Makes room for what is wide in the texts of the page, and lets the reader move what is wider still. */
export function fitTexts() {
  for (const text of document.querySelectorAll(texts)) if (!widths.has(text)) observer.observe(text);
}

/** The formulas that were measured, so that an answer on its way costs no more the longer it gets. */
let seen = new WeakSet<Element>();

// Formulas bring their own letters, which come a moment after them.
document.fonts.addEventListener('loadingdone', () => {
  seen = new WeakSet();
  document.querySelectorAll(texts).forEach(fit);
});

function fit(text: Element) {
  for (const list of text.querySelectorAll('ol')) makeRoomForNumbers(list);
  for (const cell of text.querySelectorAll<HTMLElement>('th, td')) makeRoomForWords(cell);
  moveWideFormulas(text);
}

function makeRoomForNumbers(list: HTMLOListElement) {
  const digits = String(list.start + list.children.length - 1).length;
  if (digits > 1) list.style.paddingLeft = `${0.6 * (digits + 1)}em`;
}

/** Chinese can break behind each character, and a table would rather do that than be moved. */
function makeRoomForWords(cell: HTMLElement) {
  if (cell.style.minWidth) return;
  const length = (cell.textContent ?? '').replace(/[\0-\u02ff]{2}/g, '一').length;
  // Four such columns fit on a phone.
  cell.style.minWidth = `calc(${Math.min(length, 5)}em + 19px)`;
}

/**
 * Formulas in a sentence that are wider than the text stand by themselves. The others stay as they are: a box that can
 * be moved leaves its line.
 */
function moveWideFormulas(text: Element) {
  const { width, right } = text.getBoundingClientRect();
  const letters = width / parseFloat(getComputedStyle(text).fontSize);
  const isChanged = widths.get(text) !== letters;
  widths.set(text, letters);
  const formulas = [...text.querySelectorAll('.katex')].filter((formula) => isChanged || !seen.has(formula));
  for (const formula of formulas) {
    seen.add(formula);
    formula.classList.remove('wide');
  }
  const wide = formulas.filter(
    (formula) =>
      formula.getBoundingClientRect().right > right + 1 && !formula.closest('.katex-display, table, pre'),
  );
  for (const formula of wide) formula.classList.add('wide');
}
