import { chromium, type Page } from '@playwright/test';

import { personAt } from '../e2e/person';
import { buildApp } from '../scripts/build.mjs';
import { getChromium } from '../scripts/chromium.mjs';
import { nowSeconds } from '../server/examTasks';
import { assign } from '../server/school';
import { startSandbox, type RunningSandbox } from '../server/start';

const runs = 9;
/** About what a cheap phone is slower than this machine. */
const slowdown = 4;
const teacher = 1002;

export const title = `A teacher's screens, until their first rows show, in ms (median of ${runs}, processor slowed down ${slowdown} times)`;

export async function measure() {
  await buildApp('web');
  const small = await timeRoster({ students: 30, classes: 2 });
  const large = await timeRoster({ students: 1000, classes: 30 });
  const without = await timeFromWorkspace(0);
  const papers = await timeFromWorkspace(100);
  return {
    'The roster opens: 1000 students beside 30 (aim: below 1.5)': row(small.open, large.open),
    'It shows another class (aim: below 1.5)': row(small.filter, large.filter),
    'It opens from the workspace: 100 slow reports beside none (aim: below 1.2)': row(without, papers),
  };
}

const row = (few: number, many: number) => ({
  few: Math.round(few),
  many: Math.round(many),
  ratio: Number((many / few).toFixed(2)),
});

/** A teacher at a browser of their own, once the sandbox is prepared. */
async function atWork<Result>(
  prepare: (sandbox: RunningSandbox['sandbox']) => void,
  work: (page: Page, follow: (path: string) => Promise<void>) => Promise<Result>,
): Promise<Result> {
  const server = await startSandbox({ port: 0, webRoot: 'dist/web' });
  const browser = await chromium.launch({ executablePath: await getChromium() });
  const page = await browser.newPage({
    baseURL: server.url,
    locale: 'en-US',
    viewport: { width: 390, height: 844 },
  });
  try {
    prepare(server.sandbox);
    const person = personAt(page);
    await person.enter('13800000002');
    const devTools = await page.context().newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    return await work(page, person.follow);
  } finally {
    await browser.close();
    await server.close();
  }
}

function timeRoster({ students, classes }: { students: number; classes: number }) {
  const prepare = ({ world: { school, people } }: RunningSandbox['sandbox']) => {
    school.classes = Array.from({ length: classes }, (_, index) => ({
      id: index + 1,
      grade: `Grade ${1 + (index % 6)}`,
      name: ` Class ${index + 1}`,
      join_code: String(100_000 + index),
      teachers: [teacher],
    }));
    school.pupils = Array.from({ length: students }, (_, index) => {
      const class_id = 1 + (index % classes);
      const person = { user_id: 5000 + index, username: String(13_900_000_000 + index), display_name: '' };
      people.push({ ...person, role: 'student', real_name: '' });
      return {
        user_id: person.user_id,
        real_name: `Student ${index} of ${class_id}.`,
        class_id,
        teachers: [teacher],
        minutes: [10],
      };
    });
  };

  return atWork(prepare, async (page, follow) => {
    const open: number[] = [];
    const filter: number[] = [];
    for (let run = 0; run <= runs; run += 1) {
      await follow('/profile');
      await page.getByRole('tab', { name: 'Profile' }).waitFor();
      open.push(
        await page.evaluate(timeUntil, {
          row: 'More actions: Student',
          path: '/teacher/students',
          button: '',
        }),
      );
      // From the second class to the first.
      for (const number of [2, 1]) {
        const button = `Grade ${number} Class ${number}\n`;
        await page.getByRole('button', { name: /^Select class/ }).click();
        await page.getByRole('dialog').getByText('Grade 2 Class 2', { exact: true }).waitFor();
        const time = await page.evaluate(timeUntil, { row: ` of ${number}.`, path: '', button });
        if (number === 1) filter.push(time);
        await page.getByRole('dialog').waitFor({ state: 'detached' });
      }
    }
    // The first opening also loads the code of the screen.
    return { open: median(open.slice(1)), filter: median(filter.slice(1)) };
  });
}

function timeFromWorkspace(papers: number) {
  const prepare = (sandbox: RunningSandbox['sandbox']) => {
    const { school } = sandbox.world;
    const content = school.papers.find((paper) => paper.content)?.content;
    if (!content) throw new Error('There is no paper');
    school.assignments = [];
    assign(school, { teacher, kind: 'kb', resource_ref: 'kb', title: 'kb', class_id: null }, [1001]);
    for (let index = 0; index < papers; index += 1) {
      const gift = {
        teacher,
        kind: 'exam',
        resource_ref: `${index}`,
        title: `${index}`,
        class_id: 1,
      } as const;
      assign(school, { ...gift, task: { content, deadline_ts: nowSeconds() + 3600 } }, [1005]);
    }
    sandbox.fault({ path: '/api/teacher/exam-reports/overview', delayMs: 1000 });
  };

  return atWork(prepare, async (page, follow) => {
    const times: number[] = [];
    for (let run = 0; run <= runs; run += 1) {
      await follow('/teacher');
      await page.getByRole('button', { name: /Active today/ }).waitFor();
      // By then the reports are being asked for.
      await page.waitForTimeout(300);
      times.push(
        await page.evaluate(timeUntil, {
          row: 'Revoke',
          path: '/teacher/students/resources?student=1001',
          button: '',
        }),
      );
    }
    return median(times.slice(1));
  });
}

const median = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1] ?? NaN;

/** In the page: opens the address or taps the button, and tells how long it takes until such a row is there. */
async function timeUntil({ row, path, button }: { row: string; path: string; button: string }) {
  const start = performance.now();
  if (path && document.querySelector(`[aria-label*="${row}"]`)) throw new Error(`"${row}" is there already`);
  if (path) {
    history.pushState(null, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
  } else {
    for (const option of document.querySelectorAll<HTMLElement>('[role="dialog"] button')) {
      if (option.innerText.startsWith(button)) option.click();
    }
  }
  while (!document.querySelector(`[aria-label*="${row}"]`)) {
    if (performance.now() - start > 20_000) throw new Error(`"${row}" never came`);
    await new Promise((resolve) => setTimeout(resolve));
  }
  document.body.getBoundingClientRect();
  return performance.now() - start;
}
