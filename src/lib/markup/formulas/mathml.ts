import { Parser } from 'htmlparser2';

import { escapeHtml } from '@/lib/markup/escape';

import { functions } from './symbols';
import { typesetFormula } from './typeset';

/** A formula in MathML, typeset like all others: older phones would show ½ as 12. One that can't be read shows its source. */
export function showMathml(markup: string): string {
  const math = readElement(markup);
  const tex = toTex(math);
  if (!tex?.trim()) return `<code>${escapeHtml(markup)}</code>`;
  return typesetFormula({ tex, display: math.attributes.display === 'block' }).html;
}

interface Element {
  name: string;
  attributes: Record<string, string>;
  elements: Element[];
  /** What stands in it directly. */
  text: string;
}

function readElement(markup: string): Element {
  const root: Element = { name: 'mrow', attributes: {}, elements: [], text: '' };
  const open = [root];
  const parser = new Parser({
    onopentag(name, attributes) {
      const element = { name, attributes, elements: [], text: '' };
      open.at(-1)?.elements.push(element);
      open.push(element);
    },
    ontext: (text) => void (open.at(-1)!.text += text),
    onclosetag: () => void open.pop(),
  });
  parser.end(markup);
  return root.elements[0] ?? root;
}

/** How elements with a fixed number of parts are written. */
const forms: Record<string, (...parts: string[]) => string> = {
  mfrac: (above, below) => `\\frac{${above}}{${below}}`,
  mroot: (base, index) => `\\sqrt[${index}]{${base}}`,
  msup: (base, above) => `{${base}}^{${above}}`,
  msub: (base, below) => `{${base}}_{${below}}`,
  msubsup: (base, below, above) => `{${base}}_{${below}}^{${above}}`,
  munder: (base, below) => `\\mathop{${base}}\\limits_{${below}}`,
  mover: (base, above) =>
    accents[above] ? `${accents[above]}{${base}}` : `\\mathop{${base}}\\limits^{${above}}`,
  munderover: (base, below, above) => `\\mathop{${base}}\\limits_{${below}}^{${above}}`,
};

const accents: Record<string, string> = {
  '→': '\\overrightarrow',
  '^': '\\widehat',
  '¯': '\\overline',
  '‾': '\\overline',
  '~': '\\widetilde',
  '˙': '\\dot',
};

/** Gives nothing where an element is unknown. */
function toTex({ name, attributes, elements, text }: Element, depth = 0): string | undefined {
  if (depth > 50) return undefined;
  if (/^m[ino]$|^mtext$/.test(name)) return wordsToTex(name, text.replace(/\s+/g, ' '));
  if (name === 'mspace') return '\\;';
  if (name === 'semantics') {
    const source = elements.find((element) => element.attributes.encoding === 'application/x-tex');
    return source?.text ?? (elements[0] && toTex(elements[0], depth + 1));
  }

  const parts: string[] = [];
  for (const element of elements) {
    const part = toTex(element, depth + 1);
    if (part === undefined) return undefined;
    parts.push(part);
  }
  const form = forms[name];
  if (form) return parts.length === form.length ? form(...parts) : undefined;
  switch (name) {
    case 'math':
    case 'mrow':
    case 'mstyle':
    case 'mpadded':
    case 'mtd':
      return parts.join(' ');
    case 'msqrt':
      return `\\sqrt{${parts.join(' ')}}`;
    case 'mfenced': {
      const { open = '(', close = ')', separators = ',' } = attributes;
      return wordsToTex('mo', open) + parts.join(separators.trim().charAt(0)) + wordsToTex('mo', close);
    }
    case 'mtr':
      return parts.join('&');
    case 'mtable':
      return `\\begin{matrix}${parts.join('\\\\')}\\end{matrix}`;
    default:
      return undefined;
  }
}

function wordsToTex(name: string, text: string) {
  const words = name === 'mtext' ? text : text.trim().replace(/[\u2061-\u2064]/g, '');
  const escaped = words.replace(/[\\{}$&#^_%~]/g, (character) => escapes[character] ?? `\\${character}`);
  if (name === 'mtext') return `\\text{${escaped}}`;
  if (functions.has(words)) return `\\${words} `;
  return /^[A-Za-z]{2,}$/.test(words) ? `\\operatorname{${words}}` : escaped;
}

const escapes: Record<string, string> = { '\\': '\\backslash ', '^': '\\wedge ', '~': '\\sim ' };
