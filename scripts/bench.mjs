// Prints a table for each file in bench, or for those that are named: npm run bench launch
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { setUp } from './setup.mjs';

setUp();
const all = readdirSync('bench').filter((name) => name.endsWith('.ts'));
const named = process.argv.slice(2).map((name) => `${name}.ts`);
const [file, ...others] = named.length > 0 ? named : all;

if (others.length === 0) {
  const { tsImport } = await import('tsx/esm/api');
  const { title, measure } = await tsImport(`../bench/${file}`, import.meta.url);
  console.log(`\n${title}`);
  console.table(await measure());
} else {
  // Each has a process of its own, where nothing of the others is left in memory.
  for (const name of [file, ...others]) {
    const script = [fileURLToPath(import.meta.url), name.replace('.ts', '')];
    process.exitCode ||= spawnSync(process.execPath, script, { stdio: 'inherit' }).status ?? 1;
  }
}
