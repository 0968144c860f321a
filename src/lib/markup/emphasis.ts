import { Tokenizer, type Tokens } from 'marked';

/** Signs of Chinese texts, which have no blanks around them. */
const sign = '[\u2014\u2018-\u201d\u2026\u3000-\u303f\uff00-\uff0f\uff1a-\uff20\uff3b-\uff40\uff5b-\uff65]';
const boldWithSign = new RegExp(`^\\*\\*(${sign}[^*\\n]*|[^\\s*][^*\\n]*${sign})\\*\\*(?!\\*)`);

/**
 * By the rules of Markdown, bold text can't begin or end with a sign right beside a letter, as in "**答案：**正确".
 * In Chinese that is how one writes.
 */
export class TextTokenizer extends Tokenizer {
  override emStrong(
    src: string,
    maskedSrc: string,
    prevChar?: string,
  ): Tokens.Em | Tokens.Strong | undefined {
    const [raw, text] = boldWithSign.exec(src) ?? [];
    if (!raw || !text) return super.emStrong(src, maskedSrc, prevChar);
    return { type: 'strong', raw, text, tokens: this.lexer.inlineTokens(text) };
  }
}
