/** A formula in a text: where it stands with its delimiters, and its source without them. */
export interface Formula {
  start: number;
  end: number;
  tex: string;
  display: boolean;
  /** The text breaks off within it. */
  open?: boolean;
}

/** What may begin or end a formula, what no formula reaches across, and a line break written as a backslash and an n. */
interface Mark {
  kind: '$$' | '\\[' | '\\]' | '$' | '\\(' | '\\)' | 'chemistry' | 'fence' | 'code' | '\\n';
  start: number;
  end: number;
}

/** Also finds what is passed over: escaped characters and addresses. */
const syntax = new RegExp(
  [
    /^[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t]+)*(`{3,}(?=[^`\n]*$)|~{3,})[^\n]*/,
    /`+/,
    /\\(?:ce|pu)\{(?:[^{}\n]|\{[^{}\n]*\})*\}/,
    /\\[\s\S]/,
    /\$\$?/,
    /\]\([^\s()]*/,
    /https?:\/\/[\w\-.~:/?#[\]@!$&'()*+,;=%]+/,
  ]
    .map((part) => part.source)
    .join('|'),
  'gm',
);

function readMarks(text: string): Mark[] {
  const marks: Mark[] = [];
  syntax.lastIndex = 0;
  for (let match = syntax.exec(text); match; match = syntax.exec(text)) {
    const [found, fence] = match;
    const start = match.index;
    let end = start + found.length;
    let kind: Mark['kind'] | undefined;
    if (fence) {
      kind = 'fence';
      end = findFenceEnd(text, fence, end);
    } else if (found.startsWith('`')) {
      kind = 'code';
      end = findCodeEnd(text, found, end);
    } else if (/^\\(?:ce|pu)\{/.test(found)) kind = 'chemistry';
    else if (/^(?:\$\$?|\\[[\]()n])$/.test(found)) kind = found as Mark['kind'];
    if (kind && end > start) marks.push({ kind, start, end });
    syntax.lastIndex = end;
  }
  return marks;
}

function findFenceEnd(text: string, fence: string, from: number) {
  const closing = new RegExp(`^[ \\t>]*${fence[0]}{${fence.length},}[ \\t]*$`, 'gm');
  closing.lastIndex = from;
  return closing.test(text) ? closing.lastIndex : text.length;
}

/** Backticks that nothing closes on their line are only themselves. */
function findCodeEnd(text: string, ticks: string, from: number) {
  for (const run of restOfLine(text, from).matchAll(/`+/g)) {
    if (run[0] === ticks) return from + run.index + ticks.length;
  }
  return from;
}

function restOfLine(text: string, from: number) {
  const end = text.indexOf('\n', from);
  return end < 0 ? text.slice(from) : text.slice(from, end);
}

/**
 * The display formulas. A "$$" closes the one before it on the same line or where only blanks follow; else it begins
 * one itself. A streaming text may break off within the last formula.
 */
function pairDisplay(text: string, marks: Mark[], streaming: boolean): Formula[] {
  const formulas: Formula[] = [];
  const add = (from: Mark, to: number, end: number, open = false) =>
    formulas.push({ start: from.start, end, tex: text.slice(from.end, to).trim(), display: true, open });
  let opener: Mark | undefined;
  for (const mark of marks) {
    if (mark.kind === 'fence') opener = undefined;
    if (mark.kind === '\\[') opener = mark;
    if (mark.kind !== '$$' && mark.kind !== '\\]') continue;
    const closes =
      opener &&
      (mark.kind === '\\]' ||
        !text.slice(opener.end, mark.start).includes('\n') ||
        !restOfLine(text, mark.end).trim());
    if (opener && closes) add(opener, mark.start, mark.end);
    opener = closes || mark.kind === '\\]' ? undefined : mark;
  }
  // A formula has no blank line that is still being written. Other text after a lone "$$" has.
  const isOpen = streaming && opener && !/\n\s*\n/.test(text.slice(opener.end));
  if (opener && isOpen) add(opener, text.length, text.length, true);
  return formulas;
}

function readInline(text: string, marks: Mark[], index: number): Formula | undefined {
  const opener = marks[index];
  if (opener?.kind === 'chemistry') {
    return { start: opener.start, end: opener.end, tex: text.slice(opener.start, opener.end), display: true };
  }
  if (opener?.kind !== '$' && opener?.kind !== '\\(') return undefined;
  const closing = opener.kind === '$' ? '$' : '\\)';
  for (let next = index + 1; ; next++) {
    const mark = marks[next];
    if (!mark || mark.kind === 'code' || mark.kind === 'fence' || mark.kind === '$$') return undefined;
    if (mark.kind !== closing) continue;
    const tex = text.slice(opener.end, mark.start);
    const isPrice = closing === '$' && /^\d/.test(tex) && /\d/.test(text.charAt(mark.end));
    if (isPrice || tex.includes('\n')) return undefined;
    return { start: opener.start, end: mark.end, tex: tex.trim(), display: false };
  }
}

/**
 * What a text holds beside Markdown, in order: its formulas, and the line breaks written as a backslash and an n.
 * Nothing is read in code.
 */
export function readMath(text: string, streaming = false) {
  const marks = readMarks(text);
  const display = pairDisplay(text, marks, streaming);
  const formulas: Formula[] = [];
  const breaks: Mark[] = [];
  let done = 0;
  marks.forEach((mark, index) => {
    if (mark.start < done) return;
    const formula = display[0]?.start === mark.start ? display.shift() : readInline(text, marks, index);
    if (formula) formulas.push(formula);
    if (mark.kind === '\\n') breaks.push(mark);
    done = formula?.end ?? mark.end;
  });
  return { formulas, breaks, fences: marks.filter((mark) => mark.kind === 'fence') };
}

/**
 * Some TeX arrives with its backslash swallowed by an earlier decoding, which left a control character. All others go.
 */
export const restoreGatewayEscapes = (text: string): string =>
  text.replace(/[\0-\x08\x0b\x0c\x0e-\x1f]/g, (character) => swallowed[character] ?? '');

const swallowed: Record<string, string> = { '\x07': '\\a', '\x08': '\\b', '\x0b': '\\v', '\x0c': '\\f' };

/** The text with "$$" and "$" in place of the brackets and parentheses that also delimit formulas. */
export function normalizeMathDelimiters(text: string): string {
  const source = restoreGatewayEscapes(text);
  let normalized = '';
  let done = 0;
  for (const { kind, start, end } of readMarks(source)) {
    const delimiter = /^\\[[\]]$/.test(kind) ? '$$' : /^\\[()]$/.test(kind) ? '$' : undefined;
    if (!delimiter) continue;
    normalized += source.slice(done, start) + delimiter;
    done = end;
  }
  return normalized + source.slice(done);
}
