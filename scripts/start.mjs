// Builds the app where it changed, and opens it against a sandbox server.
import { setUp } from './setup.mjs';

setUp();
const { buildApp } = await import('./build.mjs');
const { freePort, openBrowser, runTogether } = await import('./local.mjs');

console.log('Preparing the app: half a minute the first time, a moment when nothing changed.');
const build = await buildApp('web');
if (build.code !== 0) {
  console.error(build.output);
  process.exit(1);
}

const port = await freePort(8787);
console.log(`Kestavia opens at http://localhost:${port}. Ctrl+C ends it.`);
runTogether({ file: 'tsx/dist/cli.mjs', args: ['server/main.ts', '--port', port] });
void openBrowser(`http://localhost:${port}`);
