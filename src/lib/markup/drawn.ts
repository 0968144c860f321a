/** An element of a cleaned drawing. */
export interface Drawn {
  name: string;
  attributes: Record<string, string>;
  children: Drawn[];
}

/** A shape takes a browser about as long as any other, but each mask and filter is painted on a sheet of its own. */
const sheetWork = 20;
const references = /url\(#([^)]+)\)/g;

/** How many elements a browser has to paint: what a drawing refers to is painted again at each place. */
export function countDrawn(drawings: Drawn[], css: string): number {
  const named = new Map<string, Drawn>();
  const learnNames = (element: Drawn) => {
    if (element.attributes.id) named.set(element.attributes.id, element);
    element.children.forEach(learnNames);
  };
  drawings.forEach(learnNames);
  const rules = readReferringRules(css);

  const counts = new Map<Drawn, number>();
  const count = (element: Drawn | undefined, depth: number): number => {
    if (!element) return 0;
    const known = counts.get(element);
    if (known !== undefined) return known;
    if (depth > 200) return Infinity;
    // Nothing is painted within itself.
    counts.set(element, 0);
    let sum = 1;
    for (const child of element.children) sum += count(child, depth + 1);
    for (const name of referencesOf(element, rules)) sum += sheetWork + count(named.get(name), depth + 1);
    if (element.name === 'use') sum += count(named.get(element.attributes.href?.slice(1) ?? ''), depth + 1);
    counts.set(element, sum);
    return sum;
  };
  return drawings.reduce((sum, drawing) => sum + count(drawing, 0), 0);
}

interface Rule {
  /** Classes, ids and the kind of element that the last part of a selector names. */
  names: string[];
  references: string[];
}

const readReferringRules = (css: string): Rule[] =>
  [...css.matchAll(/([^{}]+)\{([^{}]*url\(#[^{}]*)\}/g)].flatMap(([, selectors = '', declarations = '']) => {
    const found = [...declarations.matchAll(references)].map(([, name = '']) => name);
    return selectors.split(',').map((selector) => {
      const last = selector
        .replace(/\[[^\]]*\]|:+[\w-]+(?:\([^)]*\))?/g, '')
        .trim()
        .split(/[\s>+~]+/);
      return { names: last.at(-1)?.match(/[.#]?[\w-]+/g) ?? [], references: found };
    });
  });

function referencesOf({ name, attributes }: Drawn, rules: Rule[]): string[] {
  const own = Object.values(attributes).flatMap((value) =>
    value.includes('url(#') ? [...value.matchAll(references)].map(([, id = '']) => id) : [],
  );
  if (rules.length === 0) return own;
  const names = new Set([name, `#${attributes.id}`]);
  for (const one of attributes.class?.split(' ') ?? []) names.add(`.${one}`);
  const applied = rules.filter((rule) => rule.names.every((one) => names.has(one)));
  return [...own, ...applied.flatMap((rule) => rule.references)];
}
