import JSON5 from 'json5';

/** More than anyone can read, and far less than would freeze a phone. */
const mostTicks = 1000;

/**
 * The settings of a chart. Models write JSON loosely, with functions in it. All is read as data and nothing ever runs,
 * so functions are left out.
 */
export function readSettings(text: string): object {
  const settings = JSON5.parse(leaveOutFunctions(text), (name, value) => {
    if ((name === 'count' || name === 'maxTicksLimit') && value > mostTicks)
      throw new Error('too many ticks');
    // The screen alone tells how fine a chart is, since one too fine exhausts a phone.
    return isFunction(value) || name === 'devicePixelRatio' ? undefined : value;
  });
  if (!settings?.data?.datasets?.length) throw new Error('no data');
  return settings;
}

const isFunction = (value: unknown) =>
  typeof value === 'string' && /^\s*(function\b|\([\w\s,]*\)\s*=>)/.test(value);

/** What may hold brackets and commas that mean nothing: texts, comments and patterns. */
const quoted = [
  /"(?:[^"\\\n]|\\[^])*"/,
  /'(?:[^'\\\n]|\\[^])*'/,
  /`(?:[^`\\]|\\[^])*`/,
  /\/\/.*/,
  /\/\*[^]*?(?:\*\/|$)/,
  /(?<=[(,=:?&|!]\s{0,9})\/(?:[^/\\[\n]|\\.|\[(?:[^\]\\\n]|\\.){0,99}\]){1,200}\//,
]
  .map((part) => part.source)
  .join('|');

/** How a function begins: `function (a) {`, `label(a) {`, `(a) =>` or `a =>`. The second is named in its list. */
const head =
  /(?:async\s+)?(?:function\b[\s*]*[\w$]*\s*\([^()]*\)|([\w$]+)\s*\([^()]*\)(?=\s*\{)|(?:\([^()]*\)|[\w$]+)\s*=>)\s*/;
const piece = new RegExp(`${quoted}|(${head.source})|[\\w$]+|[^]`, 'y');
const bodyPiece = new RegExp(`${quoted}|[^]`, 'y');

/** Writes a text that takes the place of each function. */
function leaveOutFunctions(source: string): string {
  let written = '';
  piece.lastIndex = 0;
  for (let match = piece.exec(source); match; match = piece.exec(source)) {
    const [text, begin, method] = match;
    if (begin) {
      written += method ? `${method}:"function"` : '"function"';
      piece.lastIndex = findEnd(source, piece.lastIndex);
    } else written += text;
  }
  return written;
}

/** Where a body ends: a block with its bracket, anything else before what follows it in a list. */
function findEnd(source: string, from: number): number {
  const isBlock = source[from] === '{';
  let depth = 0;
  bodyPiece.lastIndex = from;
  for (let match = bodyPiece.exec(source); match; match = bodyPiece.exec(source)) {
    const [sign] = match;
    if (depth === 0 && /^[,\])}]$/.test(sign)) return match.index;
    if (/^[([{]$/.test(sign)) depth++;
    if (/^[)\]}]$/.test(sign)) depth--;
    if (isBlock && depth === 0) return bodyPiece.lastIndex;
  }
  return source.length;
}
