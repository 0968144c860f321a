/*
 * Compares scrolling with and without formulas, and how fast a tap and a letter show in a small
 * and a large bank. Each measurement begins with open, which puts a fresh bank into the sandbox,
 * loads the screen anew and scrolls until all cards have come. This preparation runs at full
 * speed, and only the measuring on the slowed processor. The functions marked as in the page are
 * sent there by Playwright as source text, so they can't use this module's constants or helpers.
 */
import type { ElementHandle, Page } from '@playwright/test';

import { addQuestion, type QuestionBank } from '../server/questions';
import { onSlowPhone, slowdown } from './phone/slow';

const few = 60;
const many = 600;
const runs = 7;

export const title = `The question bank with five formulas in each question: the slowest twentieth of its frames while it scrolls, and how long a bookmark and a typed letter take to show (medians, processor slowed down ${slowdown} times)`;

export const measure = () =>
  onSlowPhone(async ({ page, person, owner, sandbox: { world }, slowDown }) => {
    /** Opens a bank of so many questions, loads them all and gives the list. */
    async function open(count: number, withFormulas: boolean): Promise<ElementHandle<HTMLElement>> {
      // The round before left the processor slow, and the rate outlasts a change of address, so it
      // is set back before the loading.
      await slowDown(1);
      world.questionBanks.set(owner, bankOf(count, withFormulas));
      await page.goto('/questions');
      await page
        .getByText(/^Question \d+:/)
        .first()
        .waitFor();
      const list = await page.evaluateHandle(findList);
      await loadAll(page, list);
      await slowDown();
      return list;
    }

    const plain: number[] = [];
    const formulas: number[] = [];
    // Plain and formula banks take turns, so a drift in the machine's speed touches both sides
    // alike.
    for (let run = 0; run < 3; run += 1) {
      plain.push(await (await open(many, false)).evaluate(slowestFrames));
      formulas.push(await (await open(many, true)).evaluate(slowestFrames));
    }

    const bookmarks: number[][] = [];
    const letters: number[][] = [];
    for (const count of [few, many]) {
      await open(count, true);
      await person.button(['Search questions...', '']).click();
      await page.getByRole('textbox').click();
      const [bookmark, letter]: [number[], number[]] = [[], []];
      for (let run = 0; run < runs; run += 1) {
        letter.push(await page.evaluate(typeLetter));
        // The field is emptied and given time to settle, so that each letter starts from an empty
        // search and its results don't run into the bookmark's time.
        await page.getByRole('textbox').fill('');
        await page.waitForTimeout(1000);
        // A click made by script doesn't move the focus out of the search field.
        bookmark.push(await page.evaluate(pressBookmark));
        // What is read anew after it must not delay the next one.
        await page.waitForTimeout(2000);
      }
      bookmarks.push(bookmark);
      letters.push(letter);
    }
    return {
      'a slow frame, with plain text and with formulas': compare(plain, formulas, 1.3),
      [`a bookmark, with ${few} and ${many} questions`]: compare(bookmarks[0], bookmarks[1], 1.5),
      [`a letter, with ${few} and ${many} questions`]: compare(letters[0], letters[1], 1.5),
    };
  });

/**
 * Sorts the given array itself. With 7 times it takes index 3, the true middle; a missing or empty
 * list gives 0.
 */
const median = (times: number[] = []) => times.sort((one, other) => one - other)[times.length >> 1] ?? 0;

function compare(before: number[] | undefined, after: number[] | undefined, aim: number) {
  const [one, other] = [median(before), median(after)];
  return {
    ms: +one.toFixed(1),
    'and ms': +other.toFixed(1),
    'times as long': +(other / one).toFixed(2),
    aim,
  };
}

function bankOf(count: number, withFormulas: boolean): QuestionBank {
  const bank: QuestionBank = { entries: [], categories: [], lastId: 0 };
  for (let index = 1; index <= count; index += 1) {
    const write = (tex: string, words: string) => (withFormulas ? `$${tex}$` : words);
    const [curve, line] = [
      write(`y = x^2 - \\frac{${index}}{7}x`, 'the long curve'),
      write(`y = \\sqrt{${index}}`, 'the line'),
    ];
    addQuestion(bank, {
      question: `Question ${index}: where does ${curve} meet ${line}?`,
      options: {
        A: write(`x_{${index}} = 3`, 'at three'),
        B: write(`\\frac{${index}}{x + 1}`, 'further on'),
        C: write(`\\sin ${index}^\\circ`, 'nowhere'),
      },
      correct_answer: 'A',
      user_answer: 'B',
    });
  }
  return bank;
}

/** In the page: what scrolls. */
const findList = () =>
  [...document.querySelectorAll('div')].find(
    (element) => getComputedStyle(element).overflowY === 'auto' && element.clientHeight > innerHeight / 2,
  )!;

/** Goes to the end again and again, until nothing more comes. */
async function loadAll(page: Page, list: ElementHandle<HTMLElement>) {
  // Question 1 is the first one added to the bank, and its coming is taken as the sign that
  // everything is loaded.
  const first = page.getByText(/^Question 1:/);
  while ((await first.count()) === 0) {
    await list.evaluate((element) => void (element.scrollTop = element.scrollHeight));
    await page.waitForTimeout(100);
  }
}

/** In the page: scrolls through some fifty cards, and tells how long the slowest twentieth of the frames took. */
async function slowestFrames(list: HTMLElement): Promise<number> {
  list.scrollTop = 0;
  await new Promise((resolve) => setTimeout(resolve, 2000));
  const frames: number[] = [];
  const start = performance.now();
  for (let last = start; last < start + 8000;) {
    const now = await new Promise<number>(requestAnimationFrame);
    frames.push(now - last);
    last = now;
    // The place follows from the time and not from the number of frames: 2 pixels per millisecond,
    // about 16,000 in 8 seconds, however many frames are dropped.
    list.scrollTop = 2 * (now - start);
  }
  // The longest come first, and slice drops the fraction: of 470 frames, 23.5 becomes 23, whose
  // mean is returned.
  const slowest = frames.sort((one, other) => other - one).slice(0, frames.length / 20);
  return slowest.reduce((sum, frame) => sum + frame, 0) / slowest.length;
}

/** In the page: sets the first bookmark, and tells how long it takes to show. */
async function pressBookmark(): Promise<number> {
  const bookmark = document.querySelector<HTMLElement>('[role="switch"]')!;
  const before = bookmark.ariaChecked;
  const start = performance.now();
  bookmark.click();
  // Each run flips the same bookmark, so the wait is for a change of state and not for a certain
  // state.
  while (bookmark.ariaChecked === before) await new Promise((resolve) => setTimeout(resolve));
  document.body.getBoundingClientRect();
  return performance.now() - start;
}

/** In the page: types a letter, and tells how long it takes until the field and all around it have their places. */
async function typeLetter(): Promise<number> {
  const start = performance.now();
  document.execCommand('insertText', false, 'a');
  await Promise.resolve();
  document.body.getBoundingClientRect();
  return performance.now() - start;
}
