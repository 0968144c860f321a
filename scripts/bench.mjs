// Prints a table for each file in bench, or for those that are named: npm run bench launch
import { readdirSync } from 'node:fs';

import { setUp } from './setup.mjs';

setUp();
const { tsImport } = await import('tsx/esm/api');

const named = process.argv.slice(2);
for (const file of readdirSync('bench').filter((name) => name.endsWith('.ts'))) {
  if (named.length > 0 && !named.includes(file.replace('.ts', ''))) continue;
  const { title, measure } = await tsImport(`../bench/${file}`, import.meta.url);
  console.log(`\n${title}`);
  console.table(await measure());
}
