// The app in a browser and its sandbox server, both of which take up changes as files are saved.
import { setUp } from './setup.mjs';

setUp();
const { freePort, openBrowser, runTogether } = await import('./local.mjs');

const apiPort = await freePort(8787);
const appPort = await freePort(8081);
runTogether(
  { file: 'tsx/dist/cli.mjs', args: ['watch', '--clear-screen=false', 'server/main.ts', '--port', apiPort] },
  {
    file: 'tsx/dist/cli.mjs',
    args: ['watch', '--clear-screen=false', '--include', 'src/pages/**/*.ts', 'scripts/pages.mjs'],
  },
  {
    file: 'expo/bin/cli',
    args: ['start', '--localhost', '--port', appPort],
    env: { API_BASE: `http://localhost:${apiPort}`, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
    keyboard: 'inherit',
  },
);
void openBrowser(`http://localhost:${appPort}`);
