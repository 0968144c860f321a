import { buildSync } from 'esbuild';
import { execFileSync } from 'node:child_process';

/** What a script of this folder prints, as in browsers and as on phones. */
export function runTwice(script: string) {
  const { outputFiles } = buildSync({
    entryPoints: [`bench/markup/${script}.ts`],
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
