import { chromium, type Browser } from '@playwright/test';
import { readFileSync, statSync } from 'node:fs';
import { gzipSync } from 'node:zlib';

import { checkAndroidBundle, compileBytecode } from '../scripts/android.mjs';
import { buildApp, exportApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { startSandbox } from '../server/start';

export const title = 'First start, beside an empty app with the same libraries';

const runs = 15;
/** How much slower a cheap phone is than this machine. */
const slowdown = 4;

export async function measure() {
  for (const build of [
    () => buildApp('web'),
    checkAndroidBundle,
    () => exportApp('web', 'bench/empty', 'dist/empty'),
    () => exportApp('android', 'bench/empty', 'dist/empty'),
    () => compileBytecode('dist/empty'),
  ]) {
    const { code, output } = await build();
    if (code !== 0) throw new Error(output);
  }

  const kestavia = sizes('dist');
  const empty = sizes('dist/empty');
  const [kestaviaTime = NaN, emptyTime = NaN] = await launchTimes(['dist/web', 'dist/empty/web']);
  const row = (ours: number, theirs: number) => ({
    Kestavia: Math.round(ours),
    'Empty app': Math.round(theirs),
    Ratio: Math.round((100 * ours) / theirs) / 100,
  });
  return {
    'Web code at start, kB': row(kestavia.web, empty.web),
    'The same gzipped, kB': row(kestavia.gzipped, empty.gzipped),
    'Android bundle, kB': row(kestavia.android, empty.android),
    'First usable screen, ms': row(kestaviaTime, emptyTime),
  };
}

/** In kB: the scripts that the start page names, and the phones' bytecode. */
function sizes(folder: string) {
  const page = readFileSync(`${folder}/web/index.html`, 'utf8');
  const scripts = [...page.matchAll(/<script src="([^"]+)"/g)].map(([, src]) =>
    readFileSync(`${folder}/web${src}`),
  );
  const total = (files: Buffer[]) => files.reduce((sum, file) => sum + file.length, 0) / 1000;
  return {
    web: total(scripts),
    gzipped: total(scripts.map((file) => gzipSync(file))),
    android: statSync(`${folder}/android/app.hbc`).size / 1000,
  };
}

/** The median time until each app shows its first button, in a browser that has never seen it. The apps take turns. */
async function launchTimes(webRoots: string[]) {
  const browser = await chromium.launch({ executablePath: await getChromium() });
  const servers = await Promise.all(webRoots.map((webRoot) => startSandbox({ webRoot })));
  const times = servers.map((): number[] => []);
  for (let turn = 0; turn < runs; turn++) {
    for (const [app, { url }] of servers.entries()) times[app]?.push(await launchTime(browser, url));
  }
  await Promise.all([browser.close(), ...servers.map((server) => server.close())]);
  return times.map((list) => list.sort((a, b) => a - b)[runs >> 1]);
}

async function launchTime(browser: Browser, url: string) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, isMobile: true });
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('[role="button"], button')) return;
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => performance.mark('usable')));
    }).observe(document, { childList: true, subtree: true });
  });
  await page.goto(url);
  const usable = await page.waitForFunction(() => performance.getEntriesByName('usable')[0]?.startTime);
  const time = await usable.jsonValue();
  await page.close();
  return time ?? NaN;
}
