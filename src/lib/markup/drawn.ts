/** An element of a cleaned drawing. */
export interface Drawn {
  name: string;
  attributes: Record<string, string>;
  children: Drawn[];
}

/** What an element looks like by another one of the drawing, such as a mask. */
interface Reference {
  property: string;
  id: string;
}

/** A browser paints each mask and filter on a sheet of its own, which takes as long as so many shapes. */
const sheets: Record<string, number | undefined> = { mask: 20, filter: 100 };

/** How many shapes a browser has to paint: what a drawing refers to is painted again at each place. */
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
    for (const { property, id } of referencesOf(element, rules)) {
      const places = property.startsWith('marker') ? countPoints(element) : 1;
      sum += (sheets[property] ?? 0) + places * count(named.get(id), depth + 1);
    }
    if (element.name === 'use') sum += count(named.get(element.attributes.href?.slice(1) ?? ''), depth + 1);
    counts.set(element, sum);
    return sum;
  };
  return drawings.reduce((sum, drawing) => sum + count(drawing, 0), 0);
}

const countPoints = ({ attributes: { d, points } }: Drawn) =>
  Math.ceil(((d ?? points)?.match(/[\d.]+/g)?.length ?? 0) / 2);

/** A filter can also be a function, which refers to nothing. */
const isCostly = /url\(#|filter/;

const readReferences = (declarations: string): Reference[] =>
  declarations.split(';').flatMap((declaration) => {
    const property = declaration.slice(0, declaration.indexOf(':')).trim();
    const ids = [...declaration.matchAll(/url\(#([^)]+)\)/g)].map(([, id = '']) => id);
    return (ids.length === 0 && property === 'filter' ? [''] : ids).map((id) => ({ property, id }));
  });

interface Rule {
  /** Classes, ids and the kind of element that the last part of a selector names. */
  names: string[];
  references: Reference[];
}

const readReferringRules = (css: string): Rule[] =>
  [...css.matchAll(/([^{}]+)\{([^{}]+)\}/g)].flatMap(([, selectors = '', declarations = '']) => {
    if (!isCostly.test(declarations)) return [];
    const references = readReferences(declarations);
    return selectors.split(',').map((selector) => {
      const last = selector
        .replace(/\[[^\]]*\]|:+[\w-]+(?:\([^)]*\))?/g, '')
        .trim()
        .split(/[\s>+~]+/);
      return { names: last.at(-1)?.match(/[.#]?[\w-]+/g) ?? [], references };
    });
  });

function referencesOf({ name, attributes }: Drawn, rules: Rule[]): Reference[] {
  const own = Object.entries(attributes).flatMap(([property, value]) => {
    const declarations = property === 'style' ? value : `${property}:${value}`;
    return isCostly.test(declarations) ? readReferences(declarations) : [];
  });
  if (rules.length === 0) return own;
  const names = new Set([name, `#${attributes.id}`]);
  for (const one of attributes.class?.split(' ') ?? []) names.add(`.${one}`);
  const applied = rules.filter((rule) => rule.names.every((one) => names.has(one)));
  return [...own, ...applied.flatMap(({ references }) => references)];
}
