import { buildSync } from 'esbuild';
import { execFileSync } from 'node:child_process';

export const title = 'An answer of 22,700 characters with 240 formulas, streaming in pieces of 40 (ms)';

export function measure() {
  const { outputFiles } = buildSync({
    entryPoints: ['bench/markup/times.ts'],
    bundle: true,
    platform: 'node',
    write: false,
  });
  const input = outputFiles[0]?.text;
  const times = (...flags: string[]) =>
    JSON.parse(execFileSync(process.execPath, [...flags, '-'], { input, encoding: 'utf8', stdio: 'pipe' }));
  // A phone's engine compiles nothing at run time.
  return { 'As in browsers': times(), 'As on phones': times('--jitless') };
}
