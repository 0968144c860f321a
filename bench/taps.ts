import { chromium, type Page } from '@playwright/test';

import { personAt } from '../e2e/person';
import { buildApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { findAddresses } from '../scripts/phone/addresses.mjs';
import { startSandbox, type RunningSandbox } from '../server/start';

/** How long the server takes for every answer, and how many records each of its lists has. */
const delay = 300;
const records = 1000;
const aim = { frame: 100, content: 1.5 * delay };
/** Four is about a cheap phone. */
const slowdown = 1;

/** A student, a teacher, and an agent. */
const people = ['13800000001', '13800000002', '13800000003'];
const tabs = ['/', '/tutor', '/books', '/profile'];

export const title = `Screens that miss the aim, which is to show their frame ${aim.frame} ms after the tap and their content after ${aim.content} (each list has ${records} records, each answer takes ${delay} ms)`;

interface Tap {
  frame: number;
  answers: number;
  content: number;
}

export async function measure() {
  await buildApp('web');
  const browser = await chromium.launch({ executablePath: await getChromium() });
  const screens = new Map<string, Tap>();
  const tried = new Set<string>();
  for (const number of people) {
    const server = await startSandbox({ webRoot: 'dist/web' });
    const page = await browser.newPage({
      baseURL: server.url,
      locale: 'en-US',
      viewport: { width: 390, height: 844 },
    });
    await personAt(page).enter(number);
    fill(server);
    const devTools = await page.context().newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    await walk(page, screens, tried);
    await page.close();
    await server.close();
  }
  await browser.close();

  const missed = [...screens].filter(([, tap]) => tap.frame > aim.frame || tap.content > aim.content);
  return {
    ...Object.fromEntries(missed),
    [`${screens.size - missed.length} others`]: {},
  };
}

/** Makes every list long and every answer slow. */
function fill({ sandbox }: RunningSandbox) {
  const answer = sandbox.fetch;
  sandbox.fetch = async (request, connection) => {
    const pause = new Promise((resolve) => setTimeout(resolve, delay));
    const [response] = await Promise.all([answer(request, connection), pause]);
    const isJson = response.headers.get('content-type')?.includes('json');
    if (request.method !== 'GET' || !isJson) return response;
    const limit = Number(new URL(request.url).searchParams.get('limit') ?? records);
    const content = lengthen(await response.json(), Math.min(records, limit));
    return Response.json(content, { status: response.status });
  };
}

/** Repeats the records of an answer's lists, each with an id of its own. */
function lengthen(answer: unknown, count: number): unknown {
  if (Array.isArray(answer)) {
    const ids = Object.keys(answer[0] ?? {}).filter((name) => /(^|_)(id|ref|code)$/.test(name));
    if (ids.length === 0) return answer;
    return Array.from({ length: count }, (_, index) => {
      const record = { ...answer[index % answer.length] };
      const copy = Math.floor(index / answer.length);
      for (const id of copy > 0 ? ids : []) {
        if (typeof record[id] === 'number') record[id] += 100_000 * copy;
        if (typeof record[id] === 'string') record[id] += `-${copy}`;
      }
      return record;
    });
  }
  if (typeof answer !== 'object' || answer === null) return answer;
  return Object.fromEntries(
    Object.entries(answer).map(([name, value]) => [
      name,
      Array.isArray(value) ? lengthen(value, count) : name === 'total' ? records : value,
    ]),
  );
}

/** Taps whatever leads on from the tabs, and from the screens behind them. */
async function walk(page: Page, screens: Map<string, Tap>, tried: Set<string>) {
  const words = new Set(findAddresses('').flatMap((address: string) => address.split('/')));
  const isWord = (part: string) => words.has(part);

  const visited = [...tabs];
  for (const address of visited) {
    await open(page, address);
    for (;;) {
      const tap = await page.evaluate(timeTap, [...tried]);
      if (!tap) break;
      const { label, look, next, ...times } = tap;
      tried.add(label);
      if (next !== address) {
        const parts = next.split('/');
        // The rows of a list all lead to the same screen.
        if (!parts.every(isWord)) tried.add(look);
        const name = parts.map((part) => (isWord(part) ? part : '*')).join('/');
        const isNew = !screens.has(name);
        if (isNew || times.content < screens.get(name)!.content) screens.set(name, times);
        if (isNew && tabs.includes(address)) visited.push(next);
      }
      if (next !== address || times.content > 0) await open(page, address);
    }
  }
}

async function open(page: Page, address: string) {
  await page.goto(address);
  await page.waitForLoadState('networkidle');
}

/** In the page: taps the first thing that was not tried yet, and tells how long it takes until all of its effect shows. */
async function timeTap(tried: string[]) {
  const offered = [...document.querySelectorAll<HTMLElement>('[role="button"], [role="link"], button, a')];
  const element = offered.find((candidate) => {
    const label = candidate.ariaLabel ?? candidate.innerText;
    const isTried = tried.includes(label) || tried.includes(`${location.pathname} ${candidate.className}`);
    return !isTried && !/^(Back|Refresh|Language)/.test(label) && candidate.checkVisibility();
  });
  if (!element) return undefined;

  const start = performance.now();
  const times = { frame: 0, answers: 0, content: 0 };
  const observer = new MutationObserver((changes) => {
    const shown = changes
      .flatMap(({ type, target, addedNodes }) =>
        type === 'childList' ? [...addedNodes] : [target.parentElement],
      )
      .filter((node) => node instanceof Element)
      // Rows further down may come later.
      .filter((node) => node.checkVisibility() && node.getBoundingClientRect().top < innerHeight);
    if (shown.length === 0) return;
    times.content = Math.round(performance.now() - start);
    if (shown.some((node) => node.querySelector('[role="heading"], button'))) times.frame ||= times.content;
  });
  observer.observe(document.body, { childList: true, characterData: true, subtree: true });
  const tap = {
    label: element.ariaLabel ?? element.innerText,
    look: `${location.pathname} ${element.className}`,
  };
  element.click();
  // Until nothing has changed for longer than an answer takes.
  while (performance.now() - start < Math.min(times.content + 700, 6000)) {
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  observer.disconnect();

  const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
  for (const { name, startTime, responseEnd } of requests) {
    const end = Math.round(responseEnd - start);
    if (startTime > start && name.includes('/api/') && end <= times.content)
      times.answers = Math.max(times.answers, end);
  }
  return { ...tap, ...times, next: location.pathname };
}
