/** A piece of a page that is known to be sound: made by `markup`, or by the text core. */
export class Markup {
  constructor(private readonly text: string) {}

  toString() {
    return this.text;
  }
}

type Content = string | number | boolean | null | undefined | Markup | readonly Content[];

/** Writes markup. What is filled in is shown as it stands, unless it is markup itself; nothing comes of what is absent. */
export function markup(pieces: TemplateStringsArray, ...contents: Content[]): Markup {
  return new Markup(pieces.reduce((text, piece, index) => text + written(contents[index - 1]) + piece));
}

function written(content: Content): string {
  if (content instanceof Markup) return content.toString();
  if (Array.isArray(content)) return content.map(written).join('');
  if (content === null || content === undefined || typeof content === 'boolean') return '';
  return String(content).replace(/[&<>"]/g, (character) => entities[character] ?? character);
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
