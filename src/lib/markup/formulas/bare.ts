import { commandsWithN, readMath } from './math';

const group = String.raw`\{(?:[^{}]|\{[^{}]*\})*\}`;
// Single letters are signs of code, such as "\d".
const command = String.raw`(?:${commandsWithN.source}|\\(?!(?:ce|pu)\{|n)[A-Za-z]{2,})(?:\[[^[\]\n]*\](?=\{))?(?:\s*${group})*`;
const script = String.raw`[\^_](?:\{[^{}]*\}|-?\d+|[A-Za-z+-])`;
const base = String.raw`(?<![A-Za-z\d])\d+|(?<![A-Za-z])[A-Za-z)\]]`;

const commands = new RegExp(command);
const address = String.raw`((?:https?://|\]\()[^\s()，。]*|<img[^<>]*)`;
/** Commands and single characters, with what stands above and below them. Addresses are found, too, and left alone. */
const runs = new RegExp(`${address}|(?:${command}(?:${script})*|(?:${base})(?:${script})+)+`, 'g');
const commandRuns = new RegExp(`${address}|(?:${command}(?:${script})*)+`, 'g');
const scriptMark = /[\^_](?:[{\d]|-\d)/;
const eastAsian = /[\u3040-\u30ff\u3400-\u4dbf\u4e00-\u9fff\uf900-\ufaff\uac00-\ud7af]/;
const markdownLine = /^[ \t]*(?:[-*+]\s|\d+\.\s|#{1,6}\s|>\s|```)/m;

/** Puts dollars around TeX that was written without them. */
export function wrapBareLatex(text: string): string {
  // A picture is full of what looks like TeX.
  if (/<svg\b/i.test(text)) return text;
  const { formulas, code } = readMath(text);
  const pieces: string[] = [];
  let done = 0;
  function add(piece: string) {
    // Two dollars side by side would be something else.
    if (piece.startsWith('$') && pieces.at(-1)?.endsWith('$')) pieces.push(' ');
    if (piece) pieces.push(piece);
  }
  for (const { start, end } of [...formulas, ...code].sort((a, b) => a.start - b.start)) {
    if (start < done) continue;
    add(wrapPiece(text.slice(done, start)));
    add(text.slice(start, end));
    done = end;
  }
  add(wrapPiece(text.slice(done)));
  return pieces.join('');
}

function wrapPiece(piece: string) {
  if (piece.includes('$') || !(commands.test(piece) || scriptMark.test(piece))) return piece;
  const isMixed = eastAsian.test(piece) || markdownLine.test(piece);
  if (!isMixed && !/[A-Za-z]{3}/.test(piece.replace(commandRuns, ' '))) {
    return piece.replace(/[^\s，。；：、,;](?:.*[^\s，。；：、,;.])?/g, (line) =>
      commands.test(line) || scriptMark.test(line) ? asFormula(line) : line,
    );
  }
  return piece.replace(
    isMixed && !scriptMark.test(piece) ? commandRuns : runs,
    (run, link?: string) => link ?? asFormula(run),
  );
}

/** In TeX, only the first digit of "10^23" would be raised, and no blank stay before a unit. */
const asFormula = (tex: string) =>
  `$${tex.replace(/([\^_])(-?\d{2,}|-\d)/g, '$1{$2}').replace(/(?<=[\d}]) (?=[A-Za-z])/g, '\\ ')}$`;
