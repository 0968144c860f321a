// Draws the icon table from two open icon sets: `npm run icons` after adding a name to the list.
import { readFileSync, writeFileSync } from 'node:fs';
import prettier from 'prettier';
import svgpath from 'svgpath';

const root = new URL('../', import.meta.url);

// Every icon the app shows, and nothing else. Names with a hyphen are Ionicons, the others Lucide,
// in lower camel case.
const names = `
  albums alertTriangle alipay apple archive arrow-up arrowDown arrowRight arrowUp arrowUpRight atom attach
  barChart bell book book-outline bookOpen bookmark bot
  calculator calendar camera chatbubble chatbubble-ellipses chatbubble-ellipses-outline check checkCircle
  checkSquare checkmark-circle chevron-back chevronDown chevronLeft chevronRight chevronUp circle circleDot
  clipboard clipboardList clock close-circle cloudSun code compass cpu
  document-outline document-text document-text-outline
  ellipsis expand eye
  fileCode fileEdit fileText files flag flash flask folder folder-outline
  globe graduationCap
  headset help-circle help-circle-outline helpCircle home home-outline
  image information-circle-outline
  keypad
  language-outline layers library library-outline lightbulb link lock lock-closed-outline
  messageCircle mic micOff microscope minus moon music
  open-outline owl
  palette paperclip pencil people-outline person person-outline phone phone-portrait-outline play plus
  presentation printer
  reader reader-outline refresh rocket rotateCcw ruler
  school school-outline search send settings settings2 shield-checkmark sparkles sprout square star stop sun
  sunset swapHorizontal
  tag target thermometer trash
  upload user userPlus users
  video volume
  wechat
  x xCircle
  zap
`;

// Where a name of ours isn't the set's own.
const drawnAs = {
  albums: 'ionicons/albums',
  alipay: 'ionicons/logo-alipay',
  apple: 'ionicons/logo-apple',
  attach: 'ionicons/attach',
  chatbubble: 'ionicons/chatbubble',
  flash: 'ionicons/flash',
  flask: 'ionicons/flask-outline',
  home: 'ionicons/home',
  keypad: 'ionicons/keypad',
  library: 'ionicons/library',
  owl: 'lucide/bird',
  person: 'ionicons/person',
  reader: 'ionicons/reader',
  refresh: 'lucide/refresh-cw',
  stop: 'ionicons/stop',
  swapHorizontal: 'lucide/arrow-left-right',
  wechat: 'ionicons/logo-wechat',
};

const folders = { lucide: 'node_modules/lucide-static/icons', ionicons: 'node_modules/ionicons/dist/svg' };

function read(name) {
  const lucideName = name.replace(/[A-Z]|\d+/g, (start) => `-${start.toLowerCase()}`);
  const [set, file] = (
    drawnAs[name] ?? (name.includes('-') ? `ionicons/${name}` : `lucide/${lucideName}`)
  ).split('/');
  return { set, svg: readFileSync(new URL(`${folders[set]}/${file}.svg`, root), 'utf8') };
}

function draw(name) {
  const { set, svg } = read(name);
  const scale = set === 'ionicons' ? 24 / 512 : 1;
  const elements = [];
  for (const [, tag, text] of svg.matchAll(/<(path|circle|ellipse|rect|polyline|line)\b([^>]*)>/g)) {
    const given = Object.fromEntries(
      [...text.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, value]) => [key, value]),
    );
    const size = (key) => Math.round(parseFloat(given[key] ?? 0) * scale * 100) / 100;
    const path = (d) => ({ t: 'p', d: svgpath(d).scale(scale).round(2).toString() });
    const shapes = {
      path: () => path(given.d),
      circle: () => ({ t: 'c', cx: size('cx'), cy: size('cy'), r: size('r') }),
      ellipse: () => {
        const [cx, cy, rx, ry] = ['cx', 'cy', 'rx', 'ry'].map((key) => Number(given[key]));
        return path(`M${cx - rx} ${cy}a${rx} ${ry} 0 1 0 ${2 * rx} 0a${rx} ${ry} 0 1 0 ${-2 * rx} 0z`);
      },
      rect: () => ({
        t: 'r',
        x: size('x'),
        y: size('y'),
        w: size('width'),
        h: size('height'),
        rx: size('rx'),
      }),
      polyline: () => ({ t: 'pl', pts: given.points }),
      line: () => ({ t: 'l', x1: size('x1'), y1: size('y1'), x2: size('x2'), y2: size('y2') }),
    };
    const filled = set === 'ionicons' ? given.fill !== 'none' : given.fill === 'currentColor';
    elements.push({
      ...shapes[tag](),
      ...(filled && { f: true }),
      ...(set === 'ionicons' && { sw: given.stroke ? size('stroke-width') : 0 }),
    });
  }
  return { e: elements };
}

const icons = Object.fromEntries(
  names
    .trim()
    .split(/\s+/)
    .sort()
    .map((name) => [name, draw(name)]),
);
const source = `// Made by \`npm run icons\`. Drawings: Lucide (ISC licence) and Ionicons (MIT licence).

export type IconElement = { f?: boolean; sw?: number } & (
  | { t: 'p'; d: string }
  | { t: 'c'; cx: number; cy: number; r: number }
  | { t: 'r'; x: number; y: number; w: number; h: number; rx?: number }
  | { t: 'pl'; pts: string }
  | { t: 'l'; x1: number; y1: number; x2: number; y2: number }
);

export const ICONS = ${JSON.stringify(icons)} satisfies Record<string, { e: IconElement[] }>;

export type IconName = keyof typeof ICONS;
`;
const file = new URL('src/components/ui/icons.ts', root);
const style = await prettier.resolveConfig(file);
writeFileSync(file, await prettier.format(source, { ...style, parser: 'typescript' }));
