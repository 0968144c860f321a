/** The declarations of the properties that are `allowed`. No address, and nothing that ends a rule or an element, fits in a value. */
export function cleanDeclarations(css: string, allowed: RegExp, rename = (value: string) => value): string {
  const declarations = css.split(';').flatMap((declaration) => {
    const colon = declaration.indexOf(':');
    const property = declaration.slice(0, colon).trim().toLowerCase();
    const value = declaration.slice(colon + 1).trim();
    const harmless = !/[\\<>{}:@]|\/\/|url\(\s*["']?[^"'#]/i.test(value);
    return colon > 0 && harmless && allowed.test(property) ? `${property}:${rename(value)}` : [];
  });
  return declarations.join(';');
}

export const renameReferences = (value: string, scope: string) =>
  value.replace(/url\(\s*["']?#([\w-]+)["']?\s*\)/gi, `url(#${scope}-$1)`);

/**
 * Writes a style sheet anew, so that it reaches only the element of class `scope` and what stands in it.
 * Ids, classes and movements get names of their own, which begin with the scope's.
 */
export function confineRules(css: string, scope: string, allowed: RegExp): string {
  const parts =
    css.replace(/\/\*[\s\S]*?(?:\*\/|$)/g, ' ').match(/"[^"\n]*"|'[^'\n]*'|[{};]|[^{};"']+/g) ?? [];
  const movements = new Set([...css.matchAll(/@keyframes\s+([\w-]+)/gi)].map(([, name]) => name));
  const rename = (value: string) =>
    renameReferences(value, scope).replace(/[\w-]+/g, (word) =>
      movements.has(word) ? `${scope}-${word}` : word,
    );
  let next = 0;

  function readRules(readHead: (head: string) => string): string {
    let rules = '';
    let head = '';
    for (let part = parts[next++]; part && part !== '}'; part = parts[next++]) {
      if (part === '{') rules += readRule(head.trim(), readHead);
      head = part === '{' || part === ';' ? '' : head + part;
    }
    return rules;
  }

  function readRule(head: string, readHead: (head: string) => string): string {
    const [, kind, rest = ''] = /^@(\w+)\s*([\w\s().:,%-]*)$/.exec(head) ?? [];
    if (kind === 'keyframes') return `@keyframes ${scope}-${rest}{${readRules(frameHead)}}`;
    if (kind === 'media' || kind === 'supports') return `@${kind} ${rest}{${readRules(readHead)}}`;
    if (head.startsWith('@')) return readRules(() => '') && '';
    const selector = readHead(head);
    let body = '';
    for (let part = parts[next++]; part && part !== '}'; part = parts[next++]) body += part;
    const declarations = cleanDeclarations(body, allowed, rename);
    return selector && declarations ? `${selector}{${declarations}}` : '';
  }

  return readRules((head) => confineSelectors(head, scope));
}

const frameHead = (head: string) => (/^[\w\s.,%]+$/.test(head) ? head : '');

function confineSelectors(selectors: string, scope: string): string {
  if (!/^[\w\s.#*>+~:()[\]="',-]+$/.test(selectors)) return '';
  const confined = (selectors.match(/(?:[^,()]|\([^()]*\))+/g) ?? []).flatMap((selector) => {
    const own = selector.trim().replace(/([.#])(-?[a-z_][\w-]*)/gi, `$1${scope}-$2`);
    const inside = `.${scope} ${own}`;
    // What stands beside the drawing is none of its business.
    return /[+~]/.test(own)
      ? inside
      : [inside, own.replace(/^(?:\*|[a-z]\w*|:root)?/i, (name) => rootName(name) + `.${scope}`)];
  });
  return confined.join();
}

const rootName = (name: string) => (name === ':root' ? '' : name);
