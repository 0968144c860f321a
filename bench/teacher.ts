/*
 * Compares a teacher's screens under little and much load: a roster of 30 students against 1000,
 * and a screen opened beside the reports of a hundred papers against none. Each of the four loads
 * gets a browser and a sandbox of its own, and its data is written straight into the world before
 * the screens that show it are opened. The steps are timed in the page by timeUntil, which opens
 * an address or taps an element and then waits for a selector. What a round changes is put back,
 * so that the next one starts from the same state.
 */
import type { Page } from '@playwright/test';

import { nowSeconds } from '../server/requests';
import { assign } from '../server/school/school';
import type { Sandbox } from '../server/sandbox';
import { onSlowPhone, slowdown } from './phone/slow';

const runs = 9;
const teacher = 1002;

export const title = `A teacher's screens, until their first rows show, in ms (median of ${runs}, processor slowed down ${slowdown} times)`;

export async function measure() {
  const small = await timeRoster({ students: 30, classes: 2 });
  const large = await timeRoster({ students: 1000, classes: 30 });
  const without = await timeBesideReports(0);
  const papers = await timeBesideReports(100);
  return {
    'The roster opens: 1000 students beside 30 (aim: below 1.5)': row(small.open, large.open),
    'It shows another class (aim: below 1.5)': row(small.filter, large.filter),
    'Picking students opens (aim: below 1.5)': row(small.pick, large.pick),
    'It folds a grade (aim: below 1.5)': row(small.fold, large.fold),
    'It ticks a class (aim: below 1.5)': row(small.tick, large.tick),
    'A screen opens from the workspace: 100 slow reports beside none (aim: below 1.2)': row(
      without.workspace,
      papers.workspace,
    ),
    'It opens from the records (aim: below 1.2)': row(without.records, papers.records),
  };
}

const row = (few: number, many: number) => ({
  few: Math.round(few),
  many: Math.round(many),
  ratio: Number((many / few).toFixed(2)),
});

/** A teacher at a browser of their own, once the sandbox is prepared. */
const atWork = <Result>(
  prepare: (sandbox: Sandbox) => void,
  work: (page: Page, follow: (path: string) => Promise<void>) => Promise<Result>,
): Promise<Result> =>
  onSlowPhone(async ({ page, person, sandbox, slowDown }) => {
    // The person is signed in by now and the processor still quick. What prepare writes shows once
    // a screen asks the server for it.
    prepare(sandbox);
    await slowDown();
    return work(page, person.follow);
  }, '13800000002');

function timeRoster({ students, classes }: { students: number; classes: number }) {
  const prepare = ({ world: { school, people } }: Sandbox) => {
    // Grades go round in six: class 7 is in Grade 1 again. The steps below look for grade and name
    // as one text, Grade 2 Class 2, and the space before Class parts the two.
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
      // The full stop after the class number lets a selector for " of 1." match class 1 but not
      // class 11.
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
    const times = { open: [] as number[], filter: [] as number[], ...picking() };
    for (let run = 0; run <= runs; run += 1) {
      // The roster must be gone before its opening is timed, or timeUntil finds the rows already
      // there and throws.
      await follow('/profile');
      await page.getByRole('tab', { name: 'Profile' }).waitFor();
      const until = '[aria-label*="More actions: Student"]';
      times.open.push(await page.evaluate(timeUntil, { path: '/teacher/students', until }));
      // From the second class to the first.
      for (const number of [2, 1]) {
        await page.getByRole('button', { name: /^Select class/ }).click();
        await page.getByRole('dialog').getByText('Grade 2 Class 2', { exact: true }).waitFor();
        // The line break ends the class number: without it, Grade 1 Class 1 would also match the
        // beginning of Grade 1 Class 13.
        const time = await page.evaluate(timeUntil, {
          tap: '[role="dialog"] button',
          text: `Grade ${number} Class ${number}\n`,
          until: `[aria-label*=" of ${number}."]`,
        });
        // Choosing class 2 makes sure that choosing class 1 changes something, and isn't counted
        // itself.
        if (number === 1) times.filter.push(time);
        await page.getByRole('dialog').waitFor({ state: 'detached' });
      }
    }
    await follow('/teacher/assign?kind=book');
    await page.getByRole('checkbox').first().click();
    await page.getByRole('button', { name: 'Next' }).click();
    // Rounds 0 to 9 are ten; with the first left out, nine remain and the median is a true middle
    // value.
    for (let run = 0; run <= runs; run += 1) await pickStudents(page, times);
    // The first opening also loads the code of the screen.
    const medianOf = (name: keyof typeof times) => median(times[name].slice(1));
    return {
      open: medianOf('open'),
      filter: medianOf('filter'),
      pick: medianOf('pick'),
      fold: medianOf('fold'),
      tick: medianOf('tick'),
    };
  });
}

const picking = () => ({ pick: [] as number[], fold: [] as number[], tick: [] as number[] });

/** In the sheet where students are picked, which is open. */
async function pickStudents(page: Page, { pick, fold, tick }: ReturnType<typeof picking>) {
  const sheet = '[role="dialog"]';
  const student = `${sheet} [aria-label^="Student"]`;
  const firstClass = `${sheet} [aria-label="Grade 1 Class 1"]`;
  // The students must be out of sight first: for a tap, timeUntil doesn't check this and would
  // return at once.
  await page.getByRole('tab', { name: 'By class' }).click();
  pick.push(await page.evaluate(timeUntil, { tap: `${sheet} [role="tab"]:last-child`, until: student }));
  const grade = (isOpen: boolean) => `${sheet} [aria-expanded="${isOpen}"]`;
  fold.push(await page.evaluate(timeUntil, { tap: grade(true), until: grade(false) }));
  // Unfolds the grade again: the next step taps a class on this sheet, and the next round needs an
  // open grade to fold.
  await page.locator(grade(false)).click();
  tick.push(await page.evaluate(timeUntil, { tap: firstClass, until: `${firstClass}[aria-checked="true"]` }));
  // Takes the tick away, so that the next round starts with the class unticked.
  await page.locator(firstClass).click();
}

/** How long another screen takes to open from one that asks for reports. */
function timeBesideReports(papers: number) {
  const prepare = (sandbox: Sandbox) => {
    const { school } = sandbox.world;
    const content = school.papers.find((paper) => paper.content)?.content;
    if (!content) throw new Error('There is no paper');
    school.assignments = [];
    // This gives student 1001 the entry whose Revoke button timeFrom waits for. The papers go to
    // 1005, so they add no rows of their own to 1001.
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
    // A second is longer than the 300 ms waited below, so the reports are still on their way when
    // the next screen opens.
    sandbox.fault({ path: '/api/teacher/exam-reports/overview', delayMs: 1000 });
  };

  return atWork(prepare, async (page, follow) => {
    async function timeFrom(address: string, shown: RegExp) {
      const times: number[] = [];
      for (let run = 0; run <= runs; run += 1) {
        await follow(address);
        await page.getByRole('button', { name: shown }).waitFor();
        // By then the reports are being asked for.
        await page.waitForTimeout(300);
        const path = '/teacher/students/resources?student=1001';
        times.push(await page.evaluate(timeUntil, { path, until: '[aria-label="Revoke: kb"]' }));
      }
      return median(times.slice(1));
    }
    return {
      workspace: await timeFrom('/teacher', /Active today/),
      records: await timeFrom('/teacher/assignments', /^New assignment/),
    };
  });
}

const median = (times: number[]) => times.sort((one, other) => one - other)[times.length >> 1] ?? NaN;

interface Step {
  /** The address to open, or else what to tap: the first such element, or the one whose text begins like this. */
  path?: string;
  tap?: string;
  text?: string;
  /** What shows that it is done. */
  until: string;
}

/** In the page: tells how long a step takes. */
async function timeUntil({ path, tap = '', text = '', until }: Step) {
  const start = performance.now();
  if (path && document.querySelector(until)) throw new Error(`"${until}" is there already`);
  if (path) {
    // By itself pushState announces nothing; the popstate event is what lets the app notice the
    // new address.
    history.pushState(null, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
  } else {
    const offered = [...document.querySelectorAll<HTMLElement>(tap)];
    // An empty text matches the first element. If none matches, nothing is tapped, and the wait
    // below gives up with an error after 20 seconds.
    offered.find(({ innerText }) => innerText.startsWith(text))?.click();
  }
  while (!document.querySelector(until)) {
    if (performance.now() - start > 20_000) throw new Error(`"${until}" never came`);
    await new Promise((resolve) => setTimeout(resolve));
  }
  document.body.getBoundingClientRect();
  return performance.now() - start;
}
