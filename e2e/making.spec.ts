/*
 * Follows an exam paper and a video lesson from their description to the finished result, with the
 * mishaps on the way: leaving while work goes on, a failed step, a reload and a cancellation. The
 * sandbox stands in for the server, and the tests change its pace or delay its answers to reach
 * states that would otherwise pass too quickly to be seen.
 */
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { personAt } from './person';

const { common, exam, lesson } = texts;

test('a paper is described, made, corrected, composed and printed', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  // No script can run in what is printed, not even the one that records this flow.
  expectedErrors.push(/assemble/, /'allow-scripts' permission is not set/);
  const person = personAt(page);
  await person.enter();
  await person.follow('/exams/new');
  await page.getByPlaceholder(person.read(exam.wizard.prompt_placeholder)).fill('slow equations');
  await person.button(exam.wizard.create_btn).click();
  await expect(page.getByRole('status')).toContainText('Designing');
  // It goes on without the screen.
  await person.button(common.back).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(exam.wizard.exit_leave) })
    .click();
  await expect(page).toHaveURL(/\/$/);
  sandbox.world.chats.paceMs = 1;
  await person.follow('/exams');
  // The name is matched by its beginning only, as the entry may carry more text after the title.
  await page.getByRole('button', { name: /^slow equations/ }).click();

  const stem = page.getByPlaceholder(person.read(exam.editor.stem_placeholder)).first();
  // This stem makes composing fail at question 1, which is put right below before composing again.
  await stem.fill('wrong');
  await expect(page.getByText('1 edited')).toBeVisible();
  // The button and its confirmation carry the same name, so the second press is limited to the
  // dialog.
  const compose = async () => {
    await person.button(exam.editor.compose).click();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: person.read(exam.editor.compose) })
      .click();
  };
  await compose();
  await expect(page.getByRole('alert')).toContainText('Question 1 failed');
  await stem.fill('What is $x$?');
  // The reload empties the page's memory, so the corrected stem must have been kept elsewhere.
  await page.reload();
  await expect(stem).toHaveValue('What is $x$?');
  await compose();

  const paper = page.frameLocator('iframe[title="slow equations"]');
  await expect(paper.locator('.question').first()).toContainText('What is');
  // Signs beside a formula look like the text.
  const sign = paper.locator('.question').first().getByText('?', { exact: true });
  await expect(sign).toHaveCSS('font-size', '16px');
  await expect(sign).toHaveCSS('font-family', /Times/);
  await person.button(exam.print).click();
  // The fonts must lie inside the printed document itself, as data and not as addresses to fetch.
  await expect(page.locator('iframe[sandbox~="allow-modals"]')).toHaveAttribute('srcdoc', /data:font\/woff2/);
});

test('a lesson is made, tells its captions and fills the screen; a cancelled one stays cancelled', async ({
  page,
  sandbox,
}) => {
  const person = personAt(page);
  const topic = page.getByPlaceholder(person.read(lesson.topic_placeholder));
  const mayLeave = page.getByText(person.read(lesson.generating_note));
  await person.enter();
  await person.follow('/lessons/new');
  await topic.fill('slow rainbows');
  // Only the first request is held back, for 2 seconds. In that time cancelling is offered, but
  // the note that one may leave has to wait until the server has taken the job.
  sandbox.fault({ path: '/api/video-lessons', delayMs: 2000, times: 1 });
  await person.button(lesson.generate).click();
  await expect(person.button(lesson.cancel_generate)).toBeVisible();
  await expect(mayLeave).toBeHidden();
  await expect(mayLeave).toBeVisible();
  await person.button(lesson.cancel_generate).click();
  await expect(page.getByRole('alert')).toContainText(person.read(lesson.codes.cancelled));
  await person.button(lesson.edit_topic).click();
  await topic.fill('Rainbows');
  await person.button(lesson.generate).click();

  await expect(page.getByText('White sunlight holds every colour.')).toBeVisible();
  await person.button(lesson.fullscreen).click();
  // Controls such as deletion must be gone in full screen and usable again after it.
  await expect(person.button(lesson.delete)).toBeHidden();
  await person.button(lesson.exit_fullscreen).click();
  await person.button(lesson.delete).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: person.read(lesson.delete) })
    .click();
  await expect(page).not.toHaveURL(/lessons/);
});
