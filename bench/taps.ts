/*
 * Opens the app's screens one by one and lists those that show their frame or their content too
 * late. Each role signs in with its own number and gets its own sandbox, whose answers are delayed
 * and lengthened by a wrapper around fetch. The wrapper also collects the answers, which withIds
 * gets along with each address. The timing happens in the page and is judged against the time that
 * the screen's own requests took. The processor isn't slowed down here, only the answers.
 */
import { findAddresses, isForGuests, withIds } from '../scripts/phone/addresses.mjs';
import type { Sandbox } from '../server/sandbox';
import { onSlowPhone } from './phone/slow';

/** How long the server takes for every answer, in ms, and how many records each of its lists has. */
const delay = 300;
const records = 1000;

export const title = `Screens that miss the aim: their frame within 100 ms, their content within 1.5 times the time that their answers take (${delay} ms each, ${records} records in each list)`;

interface Times {
  frame: number;
  content: number;
  answers: number;
}

export async function measure() {
  const missed: Record<string, Partial<Times>> = {};
  const addresses: string[] = findAddresses('').filter((address: string) => !isForGuests(address));
  const roles = [
    ['13800000002', '/teacher'],
    ['13800000003', '/agent/'],
    ['13800000004', '/distribution'],
  ] as const;
  const isForRole = (address: string) => roles.some(([, place]) => address.startsWith(place));
  for (const [number, place] of [['13800000001', ''] as const, ...roles]) {
    // The first number has no place of its own and takes the addresses that begin with none of the
    // others' places.
    const theirs = addresses.filter((address) => (place ? address.startsWith(place) : !isForRole(address)));
    await onSlowPhone(async ({ page, person, sandbox }) => {
      const answers = answerSlowly(sandbox);
      for (const address of theirs) {
        await person.follow('/profile');
        // Twice the delay, so that the profile's own answers can come in before the next screen is
        // timed.
        await page.waitForTimeout(2 * delay);
        const times = await page.evaluate(openScreen, withIds(address, answers));
        // Content may take 1.5 times as long as the last answer, but at least 100 ms: an answer
        // after 400 ms allows 600, and a screen that asks for nothing allows 100.
        const isLate = times.frame > 100 || times.content > Math.max(100, 1.5 * times.answers);
        if (isLate) missed[address] = times;
      }
    }, number);
  }
  return { ...missed, [`${addresses.length - Object.keys(missed).length} others`]: {} };
}

/** Makes every answer slow and every list long. Returns what was answered. */
function answerSlowly(sandbox: Sandbox) {
  const answers: { path: string; data: unknown }[] = [];
  const answer = sandbox.fetch;
  sandbox.fetch = async (request, connection) => {
    // The pause runs beside the real answer and not after it, so an answer takes 300 ms or its own
    // time, whichever is longer.
    const pause = new Promise((resolve) => setTimeout(resolve, delay));
    const [response] = await Promise.all([answer(request, connection), pause]);
    const isJson = response.headers.get('content-type')?.includes('json');
    if (request.method !== 'GET' || !isJson) return response;
    const { pathname, searchParams } = new URL(request.url);
    const data = lengthen(await response.json(), Number(searchParams.get('limit') ?? records));
    answers.push({ path: pathname, data });
    return Response.json(data, { status: response.status });
  };
  return answers;
}

/** Repeats the records of an answer's lists, each with an id of its own. */
function lengthen(answer: unknown, count: number): unknown {
  if (typeof answer !== 'object' || answer === null) return answer;
  if (!Array.isArray(answer)) {
    const entries = Object.entries(answer);
    return Object.fromEntries(
      entries.map(([name, value]) => [name, Array.isArray(value) ? lengthen(value, count) : value]),
    );
  }
  // A name counts when its last part is id, ref or code, as in class_id. An empty list, or one
  // whose first record has no such field, is returned as it is.
  const ids = Object.keys(answer[0] ?? {}).filter((name) => /(^|_)(id|ref|code)$/.test(name));
  if (ids.length === 0) return answer;
  return Array.from({ length: Math.min(records, count) }, (_, index) => {
    // With 3 records, index 7 is copy 2 of the second one: an id of 5 becomes 200005, and ab
    // becomes ab-2. Copy 0 keeps its ids, which came from the server.
    const copy = Math.floor(index / answer.length);
    const record = { ...answer[index % answer.length] };
    for (const id of copy > 0 ? ids : []) {
      if (typeof record[id] === 'number') record[id] += 100_000 * copy;
      if (typeof record[id] === 'string') record[id] += `-${copy}`;
    }
    return record;
  });
}

/** In the page: follows a link and waits until nothing new has come into view for longer than an answer takes. */
async function openScreen(address: string): Promise<Times> {
  performance.clearResourceTimings();
  const start = performance.now();
  const times = { frame: 0, content: 0, answers: 0 };
  const observer = new MutationObserver((changes) => {
    const shown = changes
      .flatMap(({ addedNodes }) => [...addedNodes])
      .filter((node) => node instanceof Element)
      .filter((node) => node.checkVisibility() && node.getBoundingClientRect().top < innerHeight);
    if (shown.length === 0) return;
    times.content = Math.round(performance.now() - start);
    if (shown.some((node) => node.querySelector('h1'))) times.frame ||= times.content;
  });
  observer.observe(document.body, { childList: true, subtree: true });
  history.pushState(null, '', address);
  dispatchEvent(new PopStateEvent('popstate'));
  // Ends 700 ms after the last new content came into view, and after about 4 seconds at the
  // latest.
  while (performance.now() - start < Math.min(times.content + 700, 4000)) {
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  observer.disconnect();

  for (const entry of performance.getEntriesByType('resource')) {
    const { name, startTime, responseEnd } = entry as PerformanceResourceTiming;
    const end = Math.round(responseEnd - start);
    // Answers that came after the last new content can't have delayed it and are left out.
    if (startTime >= start && name.includes('/api/') && end <= times.content)
      times.answers = Math.max(times.answers, end);
  }
  return times;
}
