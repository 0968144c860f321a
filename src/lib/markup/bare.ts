/** Formulas with their delimiters, as a text is split at them. */
export const mathSegment = /(\$\$[\s\S]*?\$\$|\$[^$\n]+?\$|\\\[[\s\S]*?\\\]|\\\(.*?\\\))/;

const group = String.raw`\{(?:[^{}]|\{[^{}]*\})*\}`;
const command = String.raw`\\(?!(?:ce|pu)\{)[A-Za-z]+(?:\[[^[\]\n]*\](?=\{))?(?:\s*${group})*`;
const script = String.raw`[\^_](?:\{[^{}]*\}|[A-Za-z0-9+-])`;

const commands = new RegExp(command);
/** A command or a single character, with what stands above and below it. */
const runs = new RegExp(`${command}(?:${script})*|(?<![A-Za-z])[A-Za-z0-9)\\]](?:${script})+`, 'g');
const commandRuns = new RegExp(`${command}(?:${script})*`, 'g');
const scriptMark = /[\^_][{\d]/;
const eastAsian = /[\u3040-\u30ff\u3400-\u4dbf\u4e00-\u9fff\uf900-\ufaff\uac00-\ud7af]/;
const markdownLine = /^[ \t]*(?:[-*+]\s|\d+\.\s|#{1,6}\s|>\s|```)/m;

/** Puts dollars around TeX that was written without them. */
export function wrapBareLatex(text: string): string {
  if (!isBare(text)) return text;
  return text
    .split(mathSegment)
    .map((piece, index) =>
      index % 2 === 1 || piece.includes('$') || !isBare(piece) ? piece : wrapPiece(piece),
    )
    .join('');
}

const isBare = (text: string) => commands.test(text) || scriptMark.test(text);

function wrapPiece(piece: string) {
  const isMixed = eastAsian.test(piece) || markdownLine.test(piece);
  if (!isMixed && !/[A-Za-z]{3}/.test(piece.replace(commandRuns, ' '))) {
    return piece.replace(/\S(?:[\s\S]*\S)?/, (formula) => `$${formula}$`);
  }
  return piece.replace(isMixed && !scriptMark.test(piece) ? commandRuns : runs, (run) => `$${run}$`);
}
