/** What a page says, line by line. */
export interface Words {
  text: string;
  /** What holds it: pieces of text, and the parts of formulas, each of which stands for its whole formula. */
  pieces: { node: Text | Element; start: number; end: number }[];
}

/** What stands on lines of its own, and what stands side by side there. */
const lines =
  /^(?:address|article|aside|blockquote|br|caption|center|d[dt]|details|div|fig.+|footer|h\d|header|li|main|nav|p|pre|section|summary|tr)$/;
const cells = /^t[dh]$/;

/**
 * Reads each formula once, as its source or as `write` puts it. The page holds it twice: as signs placed one by one, and
 * for those who can't see them.
 */
export function readWords(root: Element, write = inDollars): Words {
  const words: Words = { text: '', pieces: [] };
  const add = (node: Text | Element, text: string) => {
    const start = words.text.length;
    words.text += text;
    words.pieces.push({ node, start, end: words.text.length });
  };
  const addFormula = (part: Element) => {
    const formula = part.closest('.katex') ?? part;
    const before = words.pieces.at(-1);
    if (before?.node instanceof Element && formula.contains(before.node)) {
      words.pieces.push({ ...before, node: part });
      return;
    }
    const source = formula.querySelector('annotation')?.textContent ?? part.textContent;
    add(part, write(source, formula.closest('.katex-display') !== null));
  };
  const read = (node: Node, isCode: boolean) => {
    if (node instanceof Text) {
      // Code means the blanks that it has, so they are told from those of other texts, which `tidy` joins.
      add(node, isCode ? node.data.replaceAll(' ', '\u00a0') : node.data.replace(/[^\S ]/g, ' '));
    } else if (node instanceof Element && node.localName !== 'style') {
      if (node.className === 'katex-mathml' || node.className === 'katex-tag') return;
      if (node.className === 'katex-base') return addFormula(node);
      const around = lines.test(node.localName) ? '\n' : cells.test(node.localName) ? ' ' : '';
      words.text += around;
      const isCodeInside = isCode || node.localName === 'pre';
      for (let child = node.firstChild; child; child = child.nextSibling) read(child, isCodeInside);
      words.text += around;
    }
  };
  read(root, false);
  return words;
}

function inDollars(tex: string, isDisplay: boolean): string {
  // A mere number in dollars would be a price.
  const sign = /^[\d.,]*$/.test(tex) ? '' : isDisplay ? '$$' : '$';
  return sign + tex + sign;
}

const tidy = (text: string) =>
  text
    .replace(/ +/g, ' ')
    .replace(/ ?\n[ \n]*/g, '\n')
    .replaceAll('\u00a0', ' ');

/** What is selected, with the whole of each formula in it, and what stands before and after. */
export function readSelection(root: Element, range: Range) {
  const { text, pieces } = readWords(root);
  const selected = pieces.filter(({ node }) => range.intersectsNode(node));
  const placeOf = (piece: (typeof pieces)[number] | undefined, container: Node, offset: number) =>
    piece && piece.node === container && container instanceof Text ? piece.start + offset : undefined;
  const [first, last] = [selected[0], selected.at(-1)];
  const start = placeOf(first, range.startContainer, range.startOffset) ?? first?.start ?? 0;
  const end = placeOf(last, range.endContainer, range.endOffset) ?? last?.end ?? start;
  return {
    text: tidy(text.slice(start, end)).trim(),
    before: tidy(text.slice(0, start)).trimStart(),
    after: tidy(text.slice(end)).trimEnd(),
  };
}
