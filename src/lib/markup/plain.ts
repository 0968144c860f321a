import { wrapBareLatex } from './bare';
import { isPrice, normalizeMathDelimiters } from './math';
import { characters, functions, subscripts, superscripts } from './symbols';

/** Formulas with their delimiters, as a text is split at them. */
const mathSegment = /(\$\$[\s\S]*?\$\$|\$[^$\n]+?\$)/;

/** Equations below each other, or a matrix. */
const rows = /\\begin\{(\w+\*?)\}(?:\{[^{}]*\})?((?:(?!\\begin\{)[\s\S])*?)(?:\\\\\s*)?\\end\{\1\}/g;

const readRows = (text: string) =>
  text.replace(rows, (_, _name, tex: string) => tex.split('\\\\').map(convertLatex).join(', '));

/** A formula in plain characters. */
export const plainifyFormula = (tex: string): string => convertLatex(readRows(tex));

/** A text with its formulas in plain characters, for places that can't typeset them. */
export function plainifyMath(text: string): string {
  const plain = readRows(normalizeMathDelimiters(decodeEscapes(text)))
    .replace(/\$\$([^$]+?)\$\$/g, (_, tex: string) => ` ${convertLatex(tex)} `)
    .replace(/\$(?![\s$])([^$\n]*?(?:\\[A-Za-z]|[{}^_])[^$\n]*?)\$/g, (_, tex: string) => convertLatex(tex))
    .replace(/\$(?![\s$])([^$\n]+?)\$/g, (match, run: string, at: number, whole: string) =>
      isFormula(run) && !isPrice(run, whole.charAt(at + match.length)) ? convertLatex(run) : match,
    );
  return (plain.includes('$') ? plain : replaceLoneCommands(plain)).trim();
}

/** The same for a question that may hold TeX without any dollars. */
export const plainifyStem = (text: string): string =>
  plainifyMath(wrapBareLatex(normalizeMathDelimiters(text)));

interface PlainSegment {
  text: string;
  math: boolean;
}

/** The same in pieces, formulas apart from prose. */
export function plainifyStemSegments(text: string): PlainSegment[] {
  const source = normalizeMathDelimiters(decodeEscapes(wrapBareLatex(normalizeMathDelimiters(text))));
  const segments = source.split(mathSegment).map((piece, index) => {
    const plain = index % 2 === 1 ? plainifyMath(piece) : piece;
    return { text: plain, math: plain !== piece };
  });
  const holdsDollars = segments.some((segment) => segment.text.includes('$'));
  return segments
    .map(({ text, math }, index) => {
      const plain = math || holdsDollars ? text : replaceLoneCommands(text);
      const started = index === 0 ? plain.trimStart() : plain;
      return { text: index === segments.length - 1 ? started.trimEnd() : started, math };
    })
    .filter((segment) => segment.text);
}

const fromCode = (match: string, code: string) =>
  parseInt(code, 16) > 0x10ffff ? match : String.fromCodePoint(parseInt(code, 16));

const decodeEscapes = (text: string) =>
  text.replace(/\\u\{([\da-f]{1,6})\}/gi, fromCode).replace(/\\u([\da-f]{4})/gi, fromCode);

/** Amounts of money keep their dollars. */
function isFormula(run: string) {
  if (!/^[ -~]+$/.test(run)) return false;
  return /[A-Za-z]/.test(run) || (/\d/.test(run) && /^\s*[([][^()[\]]*[)\]]\s*$|[+\-*/=^]/.test(run));
}

/** Commands in prose, but not the backslashes of paths and addresses. */
const replaceLoneCommands = (text: string) =>
  text.replace(/(?<![\\A-Za-z:./-])\\([A-Za-z]+)/g, replaceCommand);

const replaceCommand = (command: string, name: string) =>
  name === 'mod' ? ' mod ' : functions.has(name) ? name : (characters.get(name) ?? command);

const raise = (_: string, run: string) => shift(run, superscripts, '^');
const lower = (_: string, run: string) => shift(run, subscripts, '_');

function shift(run: string, table: Map<string, string>, mark: string) {
  const shifted = [...run].map((character) => table.get(character));
  return shifted.includes(undefined) ? `${mark}(${run})` : shifted.join('');
}

/** What takes arguments in braces. None of them may hold braces, so the innermost go first. */
const convertGroups = (tex: string) =>
  tex
    .replace(/\\(?:text|textrm|textit|mathrm|mathbf|mbox|operatorname)\{([^{}]*)\}/g, '$1')
    .replace(/\\d?frac\{([^{}]*)\}\{([^{}]*)\}/g, '($1)/($2)')
    .replace(/\\sqrt\[([^[\]]*)\]\{([^{}]*)\}/g, '($2)^(1/$1)')
    .replace(/\\sqrt\{([^{}]*)\}/g, '√($1)')
    .replace(/\\vec\{([^{}]*)\}/g, '$1\u20d7')
    .replace(/\\hat\{([^{}]*)\}/g, '$1\u0302')
    .replace(/\\bar\{([^{}]*)\}/g, '$1\u0304')
    .replace(/\\overline\{([^{}]*)\}/g, '$1\u0305')
    .replace(/\^\{([^{}]*)\}/g, raise)
    .replace(/_\{([^{}]*)\}/g, lower);

function convertLatex(formula: string): string {
  let tex = formula
    .replace(/\^(?:\\circ(?![A-Za-z])|\{\s*\\circ\s*\})/g, '°')
    .replace(/\\(?:big|Big|bigg|Bigg)[lrm]?(?![A-Za-z])/g, '')
    .replace(/\\(?:left|right)(?![A-Za-z])/g, '')
    .replace(/\\[,!]/g, '')
    .replace(/\\[; ]|(?<!\\)&/g, ' ');
  // Each round reads one level of braces. No formula has more than a few.
  for (let last = '', round = 0; last !== tex && round < 20; round++) {
    last = tex;
    tex = convertGroups(tex);
  }
  return tex
    .replace(/\^([A-Za-z\d+-])/g, (match, character: string) => superscripts.get(character) ?? match)
    .replace(/_([A-Za-z\d+-])/g, (match, character: string) => subscripts.get(character) ?? match)
    .replace(/\\([A-Za-z]+)/g, replaceCommand)
    .replace(/\\([%&#_$])/g, '$1')
    .replace(/\\(?=[A-Za-z])/g, '')
    .replace(/[{}]/g, '')
    .trim();
}
