import { chromium, type BrowserContext } from '@playwright/test';
import { readFileSync, statSync } from 'node:fs';
import { gzipSync } from 'node:zlib';

import { personAt } from '../e2e/person';
import { checkAndroidBundle, compileBytecode } from '../scripts/android.mjs';
import { buildApp, exportApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { startSandbox } from '../server/start';

export const title = 'First start, beside an empty app with the same libraries';

const runs = 15;
/** How much slower a cheap phone is than this machine. */
const slowdown = 4;
/** 9 Mbit/s, and 100 ms for each request. */
const slowLine = { offline: false, latency: 100, downloadThroughput: 9e6 / 8, uploadThroughput: 9e6 / 8 };
type Line = typeof slowLine;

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
  const fast = await launchTimes();
  const slow = await launchTimes(slowLine);
  return {
    'Web code at start, kB': row(kestavia.web, empty.web),
    'The same gzipped, kB': row(kestavia.gzipped, empty.gzipped),
    'Android bundle, kB': row(kestavia.android, empty.android),
    'First usable screen, ms (aim: below 1.25)': fast.stranger,
    'Home screen of who is signed in, ms (aim: below 1.6)': fast.member,
    'First usable screen on a slow line, ms (aim: below 1.35)': slow.stranger,
    'Home screen on a slow line, ms (aim: below 1.5)': slow.member,
  };
}

const row = (ours: number, theirs: number) => ({
  Kestavia: Math.round(ours),
  'Empty app': Math.round(theirs),
  Ratio: Math.round((100 * ours) / theirs) / 100,
});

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

/**
 * The median time until the first button shows, to a stranger and to someone who is signed in, beside the empty app.
 * Each is in a browser that has never seen the app. They take turns.
 */
async function launchTimes(line?: Line) {
  const browser = await chromium.launch({ executablePath: await getChromium() });
  const app = await startSandbox({ webRoot: 'dist/web' });
  const empty = await startSandbox({ webRoot: 'dist/empty/web' });
  const member = await browser.newContext({ baseURL: app.url });
  await personAt(await member.newPage()).enter();
  const signedIn = await member.storageState();

  const launches = [{ url: app.url }, { url: app.url, storageState: signedIn }, { url: empty.url }].map(
    (launch) => ({ ...launch, times: [] as number[] }),
  );
  for (let turn = 0; turn < runs; turn++) {
    for (const { url, storageState, times } of launches) {
      const context = await browser.newContext({
        storageState,
        viewport: { width: 390, height: 844 },
        isMobile: true,
      });
      times.push(await launchTime(context, url, line));
      await context.close();
    }
  }
  await Promise.all([browser.close(), app.close(), empty.close()]);
  const medians = launches.map(({ times }) => times.sort((a, b) => a - b)[runs >> 1]);
  const [toStranger = NaN, toMember = NaN, ofEmpty = NaN] = medians;
  return { stranger: row(toStranger, ofEmpty), member: row(toMember, ofEmpty) };
}

async function launchTime(context: BrowserContext, url: string, line?: Line) {
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  if (line) await devTools.send('Network.emulateNetworkConditions', line);
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('[role="button"], button')) return;
      observer.disconnect();
      requestAnimationFrame(() => setTimeout(() => performance.mark('usable')));
    }).observe(document, { childList: true, subtree: true });
  });
  await page.goto(url);
  const usable = await page.waitForFunction(() => performance.getEntriesByName('usable')[0]?.startTime);
  return (await usable.jsonValue()) ?? NaN;
}
