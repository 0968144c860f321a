import { Lexer, type Token, Tokenizer, type Tokens } from 'marked';

/** Chinese characters and signs. */
const chinese = /[\u2014\u2018-\u201d\u2026\u3000-\u9fff\uff00-\uff65]/;
const bold = /^\*\*(?!\s)([^*\n]*[^\s*])\*\*(?!\*)/;

/** Nobody nests quotes, lists or bold words as deep as this. What does would exhaust a phone, and is left as text. */
const deepest = 30;

/** A text can refer to one address thousands of times, and each link holds the whole of it. */
export const longestAddress = 1000;

class TextTokenizer extends Tokenizer {
  private depth = 0;

  /**
   * By the rules of Markdown, bold text can't begin or end with a sign right beside a letter, as in "**答案：**正确".
   * In Chinese that is how one writes. And "2*3*4" is a product, though the rules make its middle italic.
   */
  override emStrong(src: string, maskedSrc: string, prevChar = ''): Tokens.Em | Tokens.Strong | undefined {
    if (/[\w)*]/.test(prevChar) && /^\*+\d/.test(src)) return undefined;
    const [raw = '', text = ''] = bold.exec(src) ?? [];
    const beside = prevChar + text.charAt(0) + text.slice(-1) + src.charAt(raw.length);
    if (!raw || !chinese.test(beside)) return super.emStrong(src, maskedSrc, prevChar);
    return { type: 'strong', raw, text, tokens: this.lexer.inlineTokens(text) };
  }

  /** Signs at the end of an address are no part of it. They are taken off one by one, which takes a long row forever. */
  override url(src: string): Tokens.Link | undefined {
    const [address] = /^(?:https?:|ftp:|www\.)[^\s<]*/i.exec(src) ?? [];
    if (!address) return super.url(src);
    let end = address.length;
    while (/[?!.,:;*_'"~)]/.test(address.charAt(end - 1))) end--;
    return super.url(address.length - end > 20 ? address.slice(0, end) : src);
  }

  override def(src: string) {
    const definition = super.def(src);
    return definition && definition.raw.length > longestAddress ? undefined : definition;
  }

  override blockquote(src: string) {
    return this.descend(() => super.blockquote(src));
  }

  override list(src: string) {
    return this.descend(() => super.list(src));
  }

  private descend<Block>(read: () => Block): Block | undefined {
    if (this.depth === deepest) return undefined;
    this.depth++;
    const block = read();
    this.depth--;
    return block;
  }

  /** Short rows are filled up with cells, so that a few kilobytes could become a table of millions. */
  override table(src: string) {
    const columns = /^.*\n([ \t|:-]+)\n/.exec(src)?.[1]?.split('|').length ?? 0;
    const [text = ''] = columns > 9 ? src.split('\n\n', 1) : [];
    const cells = columns * text.split('\n').length;
    return cells > 10_000 + text.length ? undefined : super.table(src);
  }
}

const nothing = /(?!)/g;

/** Reads Markdown as tutors write it, in English and in Chinese. */
export class TextLexer extends Lexer {
  private depth = 0;

  constructor() {
    super({ gfm: true, tokenizer: new TextTokenizer() });
  }

  override inlineTokens(src: string, tokens: Token[] = []): Token[] {
    const rules = this.options.tokenizer?.rules;
    // Most texts define no links, and looking for what refers to them is slow.
    if (rules && rules.inline.reflinkSearch !== nothing && Object.keys(this.tokens.links).length === 0)
      rules.inline = { ...rules.inline, reflinkSearch: nothing };
    if (this.depth === deepest) {
      tokens.push({ type: 'text', raw: src, text: src });
      return tokens;
    }
    this.depth++;
    super.inlineTokens(src, tokens);
    this.depth--;
    return tokens;
  }
}
