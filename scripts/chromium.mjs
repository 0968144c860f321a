import { chromium } from '@playwright/test';
import { existsSync } from 'node:fs';
import path from 'node:path';

import { run } from './run.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'chrome', 'chrome.exe'];

/** The Chromium to test with: the one that CHROME_PATH names, one on PATH, or the one that Playwright keeps. */
export function findChromium() {
  const onPath = (process.env.PATH ?? '')
    .split(path.delimiter)
    .flatMap((folder) => names.map((name) => path.join(folder, name)));
  return [process.env.CHROME_PATH, ...onPath, chromium.executablePath()].find(
    (file) => file && existsSync(file),
  );
}

/** Finds a Chromium, or installs one as far as this machine lets us. */
export async function getChromium() {
  const present = findChromium();
  if (present) return present;

  const download = 'playwright install chromium';
  const systemPackages = 'apt-get update && apt-get install -y chromium fonts-noto-cjk';
  const mayInstall = process.platform === 'linux' && process.getuid() === 0;
  await run(
    mayInstall ? `(${download} && playwright install-deps chromium) || (${systemPackages})` : download,
    { env: { DEBIAN_FRONTEND: 'noninteractive' } },
  );
  const installed = findChromium();
  if (installed) return installed;
  throw new Error(
    'No Chromium was found and none could be installed: install it, or name yours in CHROME_PATH.',
  );
}
