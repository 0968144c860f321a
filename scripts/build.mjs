import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { run } from './run.mjs';

const sources = [
  'routes',
  'src',
  'assets',
  'index.ts',
  'app.config.ts',
  'babel.config.js',
  'metro.config.js',
  'tsconfig.json',
  'package.json',
  'package-lock.json',
  'scripts/pages.mjs',
  '.env',
];
const builtFrom = 'dist/web/built-from.txt';

/** Builds an app as it is published, into a folder of the platform's name. */
export function exportApp(platform, project = '.', output = 'dist') {
  const folder = path.resolve(output, platform);
  rmSync(folder, { recursive: true, force: true });
  return run(`expo export -p ${platform} --output-dir "${folder}"`, { cwd: project });
}

/** Builds the web app, unless the one in dist was made from the very same files. */
export async function buildWebApp() {
  const fingerprint = fingerprintOf(sources);
  if (existsSync(builtFrom) && readFileSync(builtFrom, 'utf8') === fingerprint) {
    return { code: 0, output: '' };
  }
  const result = await exportApp('web');
  if (result.code === 0) {
    delaySharedCode('dist/web/index.html');
    writeFileSync(builtFrom, fingerprint);
  }
  return result;
}

/** Keeps what only later screens need out of the start: `src/platform/asyncRequire.js` fetches it. */
function delaySharedCode(page) {
  const script = /<script src="([^"]*\/__common-[^"]*)" defer><\/script>/;
  const link = '<link id="shared-code" rel="prefetch" as="script" href="$1">';
  writeFileSync(page, readFileSync(page, 'utf8').replace(script, link));
}

function fingerprintOf(names) {
  const hash = createHash('sha256');
  for (const file of names.flatMap(filesIn)) hash.update(`${file}\n`).update(readFileSync(file));
  return hash.digest('hex');
}

const isMade = (file) => file.startsWith(path.join('assets/vendor'));

function filesIn(name) {
  if (!statSync(name).isDirectory()) return [name];
  const files = readdirSync(name, { recursive: true }).map((file) => path.join(name, file));
  return files.filter((file) => statSync(file).isFile() && !isMade(file)).sort();
}
