import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { run } from './run.mjs';

const sources = [
  'routes',
  'src',
  'modules',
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
/** Phones get plain code, which their engine's own compiler takes over. */
const options = { web: '', android: '--no-bytecode --no-minify --source-maps' };

/** Builds an app as it is published, into a folder of the platform's name. */
export function exportApp(platform, project = '.', output = 'dist') {
  const folder = path.resolve(output, platform);
  rmSync(folder, { recursive: true, force: true });
  return run(`expo export -p ${platform} ${options[platform]} --output-dir "${folder}"`, { cwd: project });
}

/** Builds the app for "web" or "android", unless the one in dist was made from the very same files. */
export async function buildApp(platform) {
  const builtFrom = `dist/${platform}/built-from.txt`;
  const fingerprint = fingerprintOf(sources);
  if (existsSync(builtFrom) && readFileSync(builtFrom, 'utf8') === fingerprint) {
    return { code: 0, output: '' };
  }
  const result = await exportApp(platform);
  if (result.code === 0) {
    if (platform === 'web') delaySharedCode('dist/web/index.html');
    writeFileSync(builtFrom, fingerprint);
  }
  return result;
}

/** The script in a folder where `exportApp` has built the app for Android. Its source map lies beside it. */
export function findAndroidCode(folder) {
  const { fileMetadata } = JSON.parse(readFileSync(path.join(folder, 'metadata.json'), 'utf8'));
  return path.join(folder, fileMetadata.android.bundle);
}

/** Keeps what only later screens need out of the start: `src/platform/asyncRequire.js` fetches it. */
function delaySharedCode(page) {
  const script = /<script src="([^"]*\/__common-[^"]*)" defer><\/script>/;
  const link = '<link id="shared-code" href="$1">';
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
