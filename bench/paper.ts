/*
 * Measures whether typing into an exam paper slows down as the paper grows. Both papers are given
 * through the sandbox's school and opened by their homework address, and letters are then typed
 * into the same field one after the other. Each letter is timed inside the page, so the trip
 * between this script and the browser doesn't count. The two medians go into one table together
 * with their ratio.
 */
import { nowSeconds } from '../server/requests';
import type { PaperContent } from '../server/exams';
import { assign } from '../server/school/school';
import { onSlowPhone, slowdown } from './phone/slow';

const lengths = [5, 100];
const letters = 60;

export const title = `Typing a letter into a paper, until it has its place (median of ${letters}, processor slowed down ${slowdown} times)`;

/**
 * The 100 points are split evenly: 5 questions give 20 each, 100 questions give 1.
 */
const contentOf = (length: number): PaperContent => ({
  grade: '八年级',
  subject: '数学',
  duration_min: 90,
  sections: [
    {
      title: '',
      questions: Array.from({ length }, (_, index) => ({
        number: index + 1,
        question: `Show that $\\dfrac{x^{${index}} - 1}{x - 1} = \\sum_{k=0}^{${index - 1}} x^k$ for $x \\neq 1$.`,
        question_type: 'written',
        score: 100 / length,
        key: { answer: '', explanation: '', point: '' },
      })),
    },
  ],
});

export const measure = () =>
  onSlowPhone(async ({ page, owner, sandbox, slowDown }) => {
    const { school } = sandbox.world;
    await slowDown();

    const medians: number[] = [];
    for (const length of lengths) {
      const task = { content: contentOf(length), deadline_ts: nowSeconds() + 3600 };
      const gift = {
        teacher: 1002,
        kind: 'exam',
        resource_ref: `${length}`,
        title: `${length}`,
        class_id: null,
      } as const;
      const [given] = assign(school, { ...gift, task }, [owner]);
      await page.goto(`/homework/take/${given?.id}`);
      await page.getByRole('textbox').click();
      const times: number[] = [];
      for (let letter = 0; letter < letters; letter += 1) {
        times.push(await page.evaluate(typeLetter));
      }
      // The sort is in place and numeric. Of 60 times, index 30 is taken, the upper of the two
      // middle ones.
      medians.push(times.sort((one, other) => one - other)[letters >> 1] ?? 0);
    }
    const [short = 1, long = 0] = medians;
    return {
      ...Object.fromEntries(
        lengths.map((length, index) => [`${length} questions`, { ms: Number(medians[index]?.toFixed(1)) }]),
      ),
      'times as long (aim: below 1.2)': { ms: Number((long / short).toFixed(2)) },
    };
  });

/** In the page: types a letter, and tells how long it takes until the field and all around it have their places. */
async function typeLetter(): Promise<number> {
  const start = performance.now();
  document.execCommand('insertText', false, 'a');
  // By then React has drawn what the letter changed. Waiting for the screen's next picture would hide the difference.
  await Promise.resolve();
  // Reading a position forces the layout that the change made due, so its cost falls within the
  // measured time.
  document.body.getBoundingClientRect();
  return performance.now() - start;
}
