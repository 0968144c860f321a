// Makes what the pages inside screens load: their own scripts, and the renderers and styles of others.
import { buildSync } from 'esbuild';
import { copyFileSync, existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const vendor = path.join(root, 'assets/vendor');
/** Android 9 came with Chrome 66, and some phones never get a newer one. */
const output = { outdir: vendor, minify: true, target: 'chrome66', logLevel: 'error' };

/** Writes `assets/vendor`: each `src/pages/NAME/script.ts` becomes NAME.js there. */
export function buildPages() {
  mkdirSync(vendor, { recursive: true });
  const pages = path.join(root, 'src/pages');
  const scripts = readdirSync(pages)
    .map((name) => ({ in: path.join(pages, name, 'script.ts'), out: name }))
    .filter((page) => existsSync(page.in));
  const { outputFiles } = buildSync({
    ...output,
    entryPoints: scripts,
    bundle: true,
    write: false,
    inject: [path.join(pages, 'kit/script/older.ts')],
    tsconfigRaw: {},
    alias: { '@': path.join(root, 'src') },
  });
  for (const { path: file, text } of outputFiles) {
    writeFileSync(file, file.endsWith('.css') ? withMargins(text) : text);
  }

  const from = (name) => path.join(root, 'node_modules', name);
  copyFileSync(from('mermaid/dist/mermaid.min.js'), path.join(vendor, 'mermaid.min.js'));
  buildSync({ ...output, entryPoints: [from('chart.js/dist/chart.umd.min.js')] });
  writeFileSync(path.join(vendor, 'katex.min.css'), withFonts(from('katex/dist/katex.min.css')));
}

/** Until Chrome 84, which also brought `appearance`, flexible boxes knew no gaps, and their texts would touch. */
function withMargins(css) {
  return css.replace(/([^{}]+){[^{}]*\bgap:(?:\w+ )?(\w+)[^{}]*}/g, (rule, boxes, gap) => {
    const items = boxes.split(',').map((box) => `${box}>*`);
    const side = rule.includes('flex-direction:column') ? 'bottom' : 'right';
    return `${rule}@supports not (appearance:none){${items}{margin-${side}:${gap}}}`;
  });
}

/** A page may read no file by itself, so the style sheet brings its fonts along. */
function withFonts(file) {
  return readFileSync(file, 'utf8')
    .replace(/,url\([^)]+\.(woff|ttf)\) format\("\w+"\)/g, '')
    .replace(/url\(([^)]+\.woff2)\)/g, (_, font) => {
      const content = readFileSync(path.join(path.dirname(file), font)).toString('base64');
      return `url(data:font/woff2;base64,${content})`;
    });
}

if (process.argv[1] === fileURLToPath(import.meta.url)) buildPages();
