const reference = /url\(\s*["']?#([^\s"'()\\]+)["']?\s*\)/gi;

/** Whether a value fetches nothing, and refers to nothing but what stands beside it. */
export const staysInside = (value: string) =>
  !/\\|\/\/|(?:url|src|image|image-set|cross-fade|element|paint)\(/i.test(value.replace(reference, ''));

/**
 * The declarations of the properties that are `allowed`. No address, and nothing that ends a rule or an element, fits in
 * a value. What a drawing of some `scope` refers to gets the name that it has there.
 */
export function cleanDeclarations(css: string, allowed: RegExp, scope?: string): string {
  const declarations = css.split(';').flatMap((declaration) => {
    const colon = declaration.indexOf(':');
    const property = declaration.slice(0, colon).trim().toLowerCase();
    const value = declaration.slice(colon + 1).trim();
    const harmless = !/[<>{}:@]/.test(value) && staysInside(value);
    if (colon < 1 || !harmless || !allowed.test(property)) return [];
    if (!scope) return `${property}:${value}`;
    const isMovement = property === 'animation' || property === 'animation-name';
    return `${property}:${isMovement ? renameMovements(value, scope) : renameReferences(value, scope)}`;
  });
  return declarations.join(';');
}

export const renameReferences = (value: string, scope: string) =>
  value.replace(reference, (_, name: string) => `url(#${scope}-${name})`);

/** All words of an `animation` that are neither a number with its unit, a function nor one of its own. */
const renameMovements = (value: string, scope: string) =>
  value.replace(/(?<![\w.-])[a-z_][\w-]*(?![\w(-])/gi, (word) =>
    movementWords.test(word) ? word : `${scope}-${word}`,
  );

const movementWords =
  /^(?:linear|ease(?:-in)?(?:-out)?|step-(?:start|end)|infinite|normal|reverse|alternate(?:-reverse)?|none|forwards|backwards|both|running|paused|initial|inherit|unset)$/i;

/**
 * Writes a style sheet anew, so that it reaches only the element of class `scope` and what stands in it.
 * Ids, classes and movements get names of their own, which begin with the scope's.
 */
export function confineRules(css: string, scope: string, allowed: RegExp): string {
  const parts =
    css.replace(/\/\*[\s\S]*?(?:\*\/|$)/g, ' ').match(/"[^"\n]*"|'[^'\n]*'|[{};]|[^{};"']+/g) ?? [];
  let next = 0;
  let depth = 0;

  function readRules(readHead: (head: string) => string): string {
    // A sheet nests its rules once or twice. The rest of one that goes on is read as if it stood here.
    if (depth === 9) return '';
    depth++;
    let rules = '';
    let head = '';
    for (let part = parts[next++]; part && part !== '}'; part = parts[next++]) {
      if (part === '{') rules += readRule(head.trim(), readHead);
      head = part === '{' || part === ';' ? '' : head + part;
    }
    depth--;
    return rules;
  }

  function readRule(head: string, readHead: (head: string) => string): string {
    const [, kind, rest = ''] = /^@(\w+)([\w\s().:,%-]*)$/.exec(head) ?? [];
    if (kind === 'keyframes') return `@keyframes ${scope}-${rest.trim()}{${readRules(frameHead)}}`;
    if (kind === 'media' || kind === 'supports') return `@${kind}${rest}{${readRules(readHead)}}`;
    if (head.startsWith('@')) return readRules(() => '') && '';
    const selector = readHead(head);
    let body = '';
    for (let part = parts[next++]; part && part !== '}'; part = parts[next++]) body += part;
    const declarations = cleanDeclarations(body, allowed, scope);
    return selector && declarations ? `${selector}{${declarations}}` : '';
  }

  return readRules((head) => confineSelectors(head, scope));
}

const frameHead = (head: string) => (/^[\w\s.,%]+$/.test(head) ? head : '');

const attribute = String.raw`\[[\w-]+(?:[~^|$*]?=(?:[\w-]+|"[\w\s-]*"|'[\w\s-]*'))?\]`;
/** Brackets and quotes that hold anything else could reach past the commas at which selectors are told apart. */
const selectorList = new RegExp(
  `^(?:[\\w\\s.#*>+~:,-]|${attribute}|\\((?:[\\w\\s.#*>+~:,-]|${attribute})*\\))+$`,
);

function confineSelectors(selectors: string, scope: string): string {
  if (!selectorList.test(selectors)) return '';
  const confined = (selectors.match(/(?:[^,()]|\([^()]*\))+/g) ?? []).flatMap((selector) => {
    // What stands beside the drawing is none of its business.
    if (/^\s*[+~]/.test(selector)) return [];
    const own = selector.trim().replace(/([.#])(-?[a-z_][\w-]*)/gi, `$1${scope}-$2`);
    const inside = `.${scope} ${own}`;
    return /[+~]/.test(own)
      ? inside
      : [inside, own.replace(/^(?:\*|[a-z]\w*|:root)?/i, (name) => rootName(name) + `.${scope}`)];
  });
  return confined.join();
}

const rootName = (name: string) => (name === ':root' ? '' : name);
