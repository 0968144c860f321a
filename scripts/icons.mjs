// Draws the icon table anew from two open icon sets. To use another icon, add its name here and run `npm run icons`.
import { execSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import prettier from 'prettier';
import svgpath from 'svgpath';

/**
 * Names are separated by white space, and each becomes a key of the finished table. The set a name
 * is listed under decides where its drawing is looked for first and, for names under ionicons, how
 * thick borrowed lines are. A name belongs in one list: the table is an object, so of two entries
 * with the same name one would be lost.
 */
const names = {
  // Lines, named in lower camel case.
  lucide: `
    alertTriangle alipay apple arrowDown arrowRight arrowUp arrowUpRight atom
    barChart bell bookOpen bookmark bot brain
    calculator calendar camera check checkCircle checkSquare chevronDown chevronLeft chevronRight chevronUp
    circle circleDot clipboard clipboardList clock cloudSun code coffee cpu
    ellipsis expand eye
    fileCode fileEdit fileText files flask folder folderOpen
    gitBranch globe graduationCap
    headset helpCircle
    image
    layers lightbulb link lock
    mapPin messageCircle mic micOff microscope minus moon music
    owl
    palette paperclip pencil phone play plus presentation printer
    refresh rocket rotateCcw ruler
    save school search send settings settings2 sparkles sprout square star sun sunset swapHorizontal
    tag target thermometer trash
    upload user userPlus users
    video volume
    wechat
    x xCircle
    zap
  `,
  // Filled shapes, most with a thinner "-outline" form. "-filled" tells one from the lines of the same name.
  ionicons: `
    albums alert-circle-outline arrow-up attach
    bandage bandage-outline book book-outline bookmark-filled bookmarks-outline bug-outline bulb-outline
    calculator-filled camera-filled cash cash-outline chatbubble chatbubble-ellipses chatbubble-ellipses-outline
    chatbubbles-outline checkmark-circle chevron-back close-circle color-palette-outline compass copyright
    copyright-outline
    document-outline document-text document-text-outline documents
    ellipse-outline ellipsis-horizontal ellipsis-horizontal-outline eye-off eye-off-outline
    flag flash flash-outline flask-filled folder-outline
    git-compare-outline
    hardware-chip hardware-chip-outline heart-outline help-circle help-circle-outline home home-outline
    information-circle-outline
    key-outline keypad
    language-outline library library-outline lock-closed lock-closed-outline
    megaphone megaphone-outline mic-filled
    nuclear nuclear-outline
    open-outline
    pencil-filled pencil-outline people-outline person person-checkmark-outline person-outline
    phone-portrait-outline
    reader reader-outline refresh-outline
    school-filled school-outline search-outline server-outline shield-checkmark shield-half shield-half-outline
    spam spam-outline sparkles-filled speedometer-outline stop
    teenager-outline
  `,
};

// Where the sets have no drawing of that name, or a better one under another.
const drawnAs = {
  alipay: 'ionicons/logo-alipay',
  apple: 'ionicons/logo-apple',
  bandage: 'ionicons/medkit',
  'bandage-outline': 'ionicons/medkit-outline',
  copyright: 'lucide/copyright',
  'copyright-outline': 'lucide/copyright',
  flask: 'lucide/flask-conical',
  owl: 'lucide/bird',
  'person-checkmark-outline': 'lucide/user-round-check',
  refresh: 'lucide/refresh-cw',
  spam: 'ionicons/mail-unread',
  'spam-outline': 'ionicons/mail-unread-outline',
  swapHorizontal: 'lucide/arrow-left-right',
  'teenager-outline': 'ionicons/happy-outline',
  volume: 'lucide/volume-2',
  wechat: 'ionicons/logo-wechat',
};

// Thousands of drawings, which nobody else needs installed.
const sets = mkdtempSync(path.join(tmpdir(), 'kestavia-icons-'));
// Exact versions make a later run draw the same shapes. A failed install throws, which stops the
// script before the table is touched.
execSync(`npm install --prefix "${sets}" lucide-static@1.94.0 ionicons@8.1.1`, { stdio: 'inherit' });
/**
 * The keys must match those of `names` and the part before the slash in `drawnAs`, since `draw`
 * looks up folders by either.
 */
const folders = {
  lucide: path.join(sets, 'node_modules/lucide-static/icons'),
  ionicons: path.join(sets, 'node_modules/ionicons/dist/svg'),
};

/**
 * Turns one SVG file into the table's list of elements, scaled to the 24 by 24 box. `listedSet` is
 * where the name stands in `names`, which need not be the set that its drawing comes from.
 */
function draw(name, listedSet) {
  // Derives the file name from the icon's name by dropping "-filled" and putting a dash before
  // capitals and digits: `barChart` gives `bar-chart`, `settings2` gives `settings-2` and
  // `school-filled` gives `school`.
  const ownFile = name.replace('-filled', '').replace(/[A-Z]|\d/g, (start) => `-${start.toLowerCase()}`);
  // The exceptions are looked up by the full name. So `flask` is drawn from
  // `lucide/flask-conical`, while `flask-filled` has no exception and comes from `ionicons/flask`.
  const [set, file] = (drawnAs[name] ?? `${listedSet}/${ownFile}`).split('/');
  const svg = readFileSync(path.join(folders[set], `${file}.svg`), 'utf8');
  // Ionicons are drawn in a box of 512, so a stroke of 32 there becomes 32 × 24 / 512 = 1.5 here.
  // Lucide's box is 24 already.
  const scale = set === 'ionicons' ? 24 / 512 : 1;
  // The first match is the `svg` tag itself, whose attributes serve as defaults for the shapes
  // that follow.
  const [root, ...tags] = svg.matchAll(/<(svg|path|circle|ellipse|rect|polyline|line)\b([^>]*)>/g);

  const elements = [];
  for (const [, tag, text] of tags) {
    // Imitates SVG inheritance: a shape's own attributes win over those of the root. Groups in
    // between are not matched, so what they set is not seen. Without a fill a shape counts as
    // filled, which is SVG's default too.
    const given = { ...attributes(root[2]), ...attributes(text) };
    const element = shape(tag, given, scale);
    if (given.fill !== 'none') element.f = true;
    // An Ionicons shape has its own stroke width written down, or 0 when it has no stroke;
    // `parseFloat` also accepts a unit, as in "32px". A Lucide drawing under an Ionicons name,
    // such as `person-checkmark-outline`, gets 1.5 to match its neighbours. Names listed under
    // lucide get no width.
    if (set === 'ionicons') element.sw = given.stroke ? round(parseFloat(given['stroke-width']) * scale) : 0;
    else if (listedSet === 'ionicons') element.sw = 1.5;

    // Lines in one path look the same and cost the phone one view instead of several.
    const last = elements.at(-1);
    // Merges neighbours alone, so the drawing order holds, and demands equal widths, since one
    // path has one stroke. Filled paths stay apart, because joined outlines could cut holes into
    // each other.
    if (last?.t === 'p' && element.t === 'p' && !last.f && !element.f && last.sw === element.sw)
      last.d += element.d;
    else elements.push(element);
  }
  return { e: elements };
}

/**
 * Reads `key="value"` pairs into an object of strings, so numbers have to be converted where they
 * are used.
 */
function attributes(text) {
  return Object.fromEntries(Array.from(text.matchAll(/([\w-]+)="(.*?)"/g), ([, key, value]) => [key, value]));
}

/**
 * Maps a tag to the short element form that the generated `IconElement` type describes. A new kind
 * of element has to be added here, in the tag pattern in `draw` and in that type.
 */
function shape(tag, given, scale) {
  // Scales the coordinates inside the path data and rounds them to two decimals: at 24 / 512 the
  // point 256 48 becomes 12 2.25.
  const path = (d) => ({ t: 'p', d: svgpath(d).scale(scale).round(2).toString() });
  // A missing attribute counts as 0, as SVG has it for positions.
  const number = (key) => round(Number(given[key] ?? 0) * scale);
  switch (tag) {
    case 'path':
      return path(given.d);
    case 'ellipse': {
      const [cx, cy, rx, ry] = [given.cx, given.cy, given.rx, given.ry].map(Number);
      // The table has no ellipse, so it is drawn as two half arcs. With its centre at 12 12, rx 10
      // and ry 6 it starts at 2 12, goes 20 to the right and 20 back. One arc alone would end
      // where it began and draw nothing.
      return path(`M${cx - rx} ${cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0z`);
    }
    case 'circle':
      return { t: 'c', cx: number('cx'), cy: number('cy'), r: number('r') };
    case 'rect':
      return {
        t: 'r',
        x: number('x'),
        y: number('y'),
        w: number('width'),
        h: number('height'),
        rx: number('rx'),
      };
    case 'polyline':
      return { t: 'pl', pts: given.points };
    case 'line':
      return { t: 'l', x1: number('x1'), y1: number('y1'), x2: number('x2'), y2: number('y2') };
  }
}

/**
 * Two decimals are fine enough in a box of 24 and keep the table short: 4.6875 becomes 4.69.
 */
function round(number) {
  return Math.round(number * 100) / 100;
}

/**
 * Sorting by name mixes both sets into one order, so that adding an icon changes the table in one
 * place, wherever it was put in the lists.
 */
const icons = Object.entries(names)
  .flatMap(([set, list]) =>
    list
      .trim()
      .split(/\s+/)
      .map((name) => [name, draw(name, set)]),
  )
  .sort(([a], [b]) => (a < b ? -1 : 1));
// Has to wait until `icons` is complete, as `draw` reads its files from this folder.
rmSync(sets, { recursive: true });

/**
 * `satisfies` checks the data against the element type without widening it, so `IconName` stays a
 * union of the actual names and a misspelt icon fails to compile.
 */
const source = `// Made by \`npm run icons\`.
// Drawings by Lucide (ISC licence, (c) Lucide Icons and Contributors) and Ionicons (MIT licence, (c) Ionic).

/** One stroke or shape in a box of 24 by 24: \`f\` fills it, \`sw\` is a stroke width of its own. */
export type IconElement = { f?: boolean; sw?: number } & (
  | { t: 'p'; d: string }
  | { t: 'c'; cx: number; cy: number; r: number }
  | { t: 'r'; x: number; y: number; w: number; h: number; rx?: number }
  | { t: 'pl'; pts: string }
  | { t: 'l'; x1: number; y1: number; x2: number; y2: number }
);

export const ICONS = ${JSON.stringify(Object.fromEntries(icons))} satisfies Record<string, { e: IconElement[] }>;

export type IconName = keyof typeof ICONS;
`;

const table = new URL('../src/lib/icons.ts', import.meta.url);
/**
 * Formats with the project's own settings for that path. The parser is named because `format` gets
 * the text alone and cannot tell the language from a file name.
 */
const options = await prettier.resolveConfig(table);
writeFileSync(table, await prettier.format(source, { ...options, parser: 'typescript' }));
