// Runs before anything is installed, so it lives on what Node.js brings along.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, statSync } from 'node:fs';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

/** Makes sure of a Node.js that is new enough and of the packages; ends the process with a plain sentence where it can't. */
export function setUp() {
  process.chdir(fileURLToPath(new URL('..', import.meta.url)));
  const needed = JSON.parse(readFileSync('package.json', 'utf8')).engines.node.replace('>=', '');
  const present = process.versions.node;
  if (present.localeCompare(needed, 'en', { numeric: true }) < 0) {
    end(`Kestavia needs Node.js ${needed} or newer; this is ${present}.`);
  }

  process.env.PATH = [path.resolve('node_modules/.bin'), process.env.PATH].join(path.delimiter);
  // npm writes this file last, so an installation that was cut short counts as none.
  if (changedAt('node_modules/.package-lock.json') >= changedAt('package-lock.json')) return;
  console.log('Installing packages...');
  const { status } = spawnSync('npm ci', { shell: true, stdio: 'inherit' });
  if (status !== 0) end('The packages could not be installed.');
}

const changedAt = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);

function end(sentence) {
  console.error(sentence);
  process.exit(1);
}
