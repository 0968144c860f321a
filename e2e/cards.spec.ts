/*
 * Drives the chat in a browser against a sandbox server and checks what can be worked with inside
 * answers: quizzes, questions back, outlines, charts, diagrams, small pages and a film. A test
 * gets its card either by asking the tutor as a student would, or through openAnswers, which
 * writes finished answers into the server's world and then opens that chat. Test and server share
 * the same objects in memory, so a test can also change a running turn or the youth limits
 * directly. Locators are looked up anew at each use and stay good across redraws and page loads.
 */
import { addMessage, makeChat, type Frame } from '../server/chat/sessions';
import type { RunningSandbox } from '../server/start';
import { youthOf } from '../server/youth';
import { texts } from '../src/i18n/texts';
import { expect, test, type Page } from './fixture';
import { phone } from './person';
import { studentAt } from './student';

/** Opens an earlier chat in which the tutor gave answers with these results. */
async function openAnswers(
  page: Page,
  server: RunningSandbox,
  capability: string,
  results: Frame['metadata'][],
) {
  const student = studentAt(page);
  await student.enter();
  const { world } = server.sandbox;
  // The chat is made for the person whose username is phone. If there is no such person the owner
  // becomes 0, not undefined.
  const owner = world.people.find(({ username }) => username === phone)?.user_id ?? 0;
  const chat = makeChat(world, owner, 'Earlier', ['Show me']);
  // One assistant message per result, in the given order, so the number of answers to wait for
  // below equals results.length.
  for (const metadata of results) {
    // What a tool returned and what the answer came to are told by different events.
    const events = [{ type: metadata?.tool_metadata ? 'tool_result' : 'result', metadata }];
    addMessage(world, chat, { role: 'assistant', capability, content: 'Here', events });
  }
  await page.goto(`/chat/${chat.session_id}`);
  await student.answered(results.length);
  return student;
}

/**
 * Sets the number of questions in the form, confirms and asks, but does not wait for the answer.
 * Callers do that themselves with answered(), or start working while the quiz is still arriving.
 */
async function openQuiz(page: Page, questions = 3) {
  const student = studentAt(page);
  await student.openChat('/chat/new?capability=keen_question');
  const more = page.getByRole('button', { name: `${student.read(texts.config.num_questions)} +1` });
  // The count starts from the 3 that the form is taken to show. For 8 questions the button is
  // pressed five times (3 to 7), for 3 not at all.
  for (let count = 3; count < questions; count += 1) await more.click();
  await student.button(texts.config.confirm_settings).click();
  await student.ask('Derivatives');
  // Follows whichever question is current. It spans the whole transcript, so it suits a chat with
  // one quiz; with two quizzes it could match two buttons, and a click would fail.
  const check = student.transcript.locator('.quiz-q.current .quiz-check');
  return { ...student, check };
}

test('quizzes of one chat keep their answers and bookmarks apart, also when it is opened again', async ({
  page,
}) => {
  const student = await openQuiz(page);
  await student.answered();
  // The second quiz does not exist yet. Its locator is made here but first looked up after the
  // second request has been answered.
  const [first, second] = [0, 1].map((index) => student.answers.nth(index).locator('.quiz'));
  await first!.locator('.option[data-value="B"]').click();
  await first!.locator('.current .quiz-check').click();
  await first!.getByRole('button', { name: student.read(texts.chat.bookmark) }).click();
  // What was answered is plain text, and tells nobody what was chosen.
  await expect(first!.locator('.answered').getByRole('radio')).toHaveCount(0);
  await expect(first!.locator('.answered')).toContainText('2x');
  // Moving on by the question's own button leaves question 3 untouched, so two of three have been
  // checked when the count is read.
  await first!.getByRole('button', { name: 'Question 2' }).click();
  await first!.locator('.current .option').first().click();
  await first!.locator('.current .quiz-check').click();

  await student.ask('More of them');
  await student.answered(2);
  // Run twice, on the live chat and after it is opened again, so both must show the same: 2/3 and
  // one bookmark in the first quiz, 0/3 and none in the second. A switch between versions would
  // mean that recording an answer or asking on had split the chat into branches.
  const expectApart = async () => {
    await expect(first!.locator('.quiz-count')).toHaveText('2/3');
    await expect(first!.locator('[aria-pressed="true"]')).toHaveCount(1);
    await expect(second!.locator('.quiz-count')).toHaveText('0/3');
    await expect(second!.locator('.quiz-bookmark:visible')).toHaveCount(0);
    await expect(student.onRow(texts.chat.previous_version)).toHaveCount(0);
  };
  await expectApart();
  await page.getByRole('button', { name: student.read(texts.common.back) }).click();
  await page.getByRole('button', { name: /Derivatives/ }).click();
  await expectApart();
});

test('a quiz can be answered while it is still being written', async ({ page }) => {
  // There is no answered() after this, so the clicks below fall into the time in which the eight
  // questions are still being written.
  const student = await openQuiz(page, 8);
  const quiz = student.transcript.locator('.quiz');
  await quiz.locator('.option[data-value="B"]').first().click();
  await student.check.click();
  await quiz.getByRole('button', { name: 'Question 3' }).click();
  // Half of the word is typed before the answer is complete and the other half after it. The
  // second half goes through page.keyboard, which writes to whatever has the focus, so the full
  // "How steep" shows that the field kept both its text and its focus when the finished quiz was
  // drawn.
  await quiz.locator('.current textarea').pressSequentially('How st');
  await student.answered();
  await page.keyboard.type('eep');
  await expect(quiz.locator('.current textarea')).toHaveValue('How steep');
  // Question 1 was checked; the text in question 3 was not, so it does not count yet.
  await expect(quiz.locator('.quiz-count')).toHaveText('1/8');
  await expect(student.onRow(texts.chat.previous_version)).toHaveCount(0);
});

test('an answer that could not be recorded can be checked again', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/503/);
  const student = await openQuiz(page);
  await student.answered();
  // Set after the quiz has arrived, so that no earlier POST to the session uses it up. With times:
  // 1 the first check fails and the second goes through.
  sandbox.fault({ path: '/api/sessions/*', method: 'POST', status: 503, body: { detail: 'Busy' }, times: 1 });
  await student.transcript.locator('.option[data-value="B"]').click();
  await student.check.click();
  await expect(page.getByRole('dialog')).toContainText('Busy');
  await student.button(texts.common.ok).click();
  // No option is chosen again before this, so the choice has to outlast the failed check.
  await student.check.click();
  await expect(student.transcript.locator('.quiz-count')).toHaveText('1/3');
});

test('the tutor asks back, and goes on with the answers, though the first reply is refused', async ({
  page,
  sandbox,
}) => {
  const student = studentAt(page);
  await student.openChat();
  await student.ask('Ask me first, then explain functions');
  await page.getByRole('radio', { name: 'Not at all' }).click();
  await student.button(texts.ask_user.next).click();
  await page.getByRole('checkbox', { name: 'An exam' }).click();

  // A Map keeps the order of insertion, so the last value is the newest turn, the one that waits
  // for this reply.
  const turn = [...sandbox.world.chats.turns.values()].at(-1)!;
  const { onReply } = turn;
  // Without its handler the turn can't take the reply, while it goes on waiting. The handler is
  // put back once the message is closed, and the same answers are sent again without being chosen
  // anew.
  turn.onReply = undefined;
  await student.button(texts.ask_user.submit_all).click();
  await student.button(texts.common.ok).click();
  turn.onReply = onReply;
  await student.button(texts.ask_user.submit_all).click();
  await expect(student.answers).toContainText('You said: Not at all, An exam');
});

test('a question left open in an earlier chat says that it is over, and stays open', async ({
  page,
  server,
}) => {
  // The tool_metadata makes openAnswers write a tool_result event, which shows as a question to
  // the reader. No turn is running behind a chat made this way, so the reply has nobody to go to.
  const metadata = { tool_metadata: { ask_user: { question: 'Which?', options: ['This', 'That'] } } };
  const student = await openAnswers(page, server, '', [metadata]);
  await student.answers.getByRole('radio', { name: 'That' }).click();
  await student.onRow(texts.chat.submit_reply).click();
  await expect(page.getByRole('dialog')).toContainText(student.read(texts.dom_ws.turn_ended));
  await student.button(texts.common.ok).click();
  // A reply that was turned down must not count as sent: the button stays usable.
  await expect(student.onRow(texts.chat.submit_reply)).toBeEnabled();
});

test('guided learning asks in the chosen mode, and takes an answer again whose turn failed', async ({
  page,
  sandbox,
}) => {
  const student = studentAt(page);
  await student.openChat('/chat/new?capability=mastery_path&mastery_path_id=fractions');
  const review = page.getByRole('radio', { name: student.read(texts.learning.mode_review) });
  await review.click();
  // Clicking the suggested opening takes the place of typing a first question, so the mode must
  // have been chosen before.
  await page.getByText(student.read(texts.chat.mastery_starter_review_due)).click();
  await student.answered();

  const answer = student.button(texts.learning.mastery_bar_answer);
  await answer.click();
  await student.button(texts.learning.mastery_free_text).click();
  // These words make the turn fail. The alert has to be there before the answer is given again,
  // else the second try would meet a turn that is still running.
  await page.getByPlaceholder(student.read(texts.learning.mastery_free_text_hint)).fill('Fail at once');
  await student.button(texts.learning.mastery_submit).click();
  await expect(student.transcript.getByRole('alert')).toBeVisible();

  await answer.click();
  await page.getByRole('radio', { name: /^B:/ }).click();
  await student.button(texts.learning.mastery_submit).click();
  await expect(student.answers.last()).toContainText('Exactly!');
  // The app made this chat, so its id is not known here. It is found by the path that was given in
  // the address at the start.
  const chat = sandbox.world.chats.sessions.find(
    ({ preferences }) => preferences.mastery_path_id === 'fractions',
  );
  await page.goto(`/chat/${chat?.session_id}`);
  // The page was loaded anew, so the mode can't come from what the page still had in memory.
  await expect(review).toBeChecked();
  await expect(answer).toBeVisible();
});

test('a report follows the outline as the person changed it, and so does the next', async ({ page }) => {
  const student = studentAt(page);
  await student.openChat('/chat/new?capability=keen_research');
  await page.getByRole('radio', { name: student.read(texts.config.mode_report) }).click();
  await page.getByRole('radio', { name: student.read(texts.config.depth_quick) }).click();
  await student.button(texts.config.confirm_settings).click();
  await student.ask('The telescope');
  // The first part is renamed and the last one removed before the research starts, so the report
  // can show whether it follows the changed outline or the proposed one.
  await student.transcript.locator('.outline-title').first().fill('Galileo');
  await student.onRow(texts.common.delete).last().click();
  await student.onRow(texts.chat.start_research).click();
  const heading = student.answers.getByRole('heading', { name: 'Galileo' });
  await expect(heading).toBeVisible();

  // Opens the outline again by its label, which now counts two parts, and starts a second report
  // from it without further changes.
  await student.answers.getByText(`${student.read(texts.chat.research_outline)} (2`).click();
  await student.onRow(texts.chat.start_research).click();
  await student.answered(2);
  await expect(heading).toHaveCount(2);
  // Two reports with two parts each give four headings. A removed part that came back would make
  // it more.
  await expect(student.answers.getByRole('heading')).toHaveCount(4);
});

test('charts with broken settings say so, and leave the others as they are', async ({ page, server }) => {
  // Valid data that two of the settings share, so that what sets those two apart lies in their
  // options alone.
  const bars = "data: {labels: ['a'], datasets: [{data: [3]}]}";
  const settings = [
    '{type: alert(1)}',
    "{type: 'bar'}",
    `{type: 'bar', ${bars}, options: {scales: {y: {ticks: {count: 1e8}}}}}`,
    `{type: 'bar', ${bars}, options: {onClick: () => 1}}`,
  ];
  const charts = settings.map((content) => ({ render_type: 'chartjs', code: { language: 'json', content } }));
  // Four settings become four answers in one chat, so a broken chart has neighbours that it could
  // disturb.
  const student = await openAnswers(page, server, 'visualize', charts);
  // Each is drawn when the reader comes near it.
  for (const answer of await student.answers.all()) {
    // Scrolling sets off the drawing. Once the data-chart mark is gone the chart has been dealt
    // with, drawn or refused, so the errors can be counted after the loop.
    await answer.scrollIntoViewIfNeeded();
    await expect(answer.locator('[data-chart]')).toHaveCount(0);
  }
  await expect(student.answers.getByText(student.read(texts.chat.chart_error))).toHaveCount(3);
  // Three of the four report an error. The click needs exactly one canvas in all the answers, so
  // it also shows that the remaining chart was drawn and that nothing lies over it.
  await student.answers.locator('canvas').click();

  await student.answers
    .getByRole('button', { name: student.read(texts.chat.show_code) })
    .first()
    .click();
  await expect(student.answers.getByText(settings[0]!)).toBeVisible();
});

test('a diagram names its classes as it likes, and keeps their colours', async ({ page, server }) => {
  // The class quiz is also one that the app's own cards use, so styles could leak either way. The
  // brackets inside the first label are something Mermaid does not take unquoted.
  const content = `flowchart TD
    A[First (of two)]:::quiz --> B[Second]:::mact-regen
    classDef quiz fill:#ff9966
    classDef mact-regen fill:#99ff66
    click B "${server.url}/icon.png"`;
  const metadata = { render_type: 'mermaid', code: { language: 'mermaid', content } };
  const student = await openAnswers(page, server, 'visualize', [metadata]);
  const first = student.answers.locator('.node', { hasText: 'First' }).locator('rect').first();
  // The diagram's own #ff9966 in decimal: ff is 255, 99 is 153 and 66 is 102.
  await expect(first).toHaveCSS('fill', 'rgb(255, 153, 102)');
  // Waiting starts before the click, as a popup that opened earlier would be missed.
  const opened = page.waitForEvent('popup');
  await student.answers.locator('.node', { hasText: 'Second' }).click();
  await (await opened).close();
  await student.ask('Explain functions');
  await student.answered(2);
  await expect(student.onRow(texts.chat.regenerate)).toHaveCount(1);
});

test('what is wider than a phone can be moved, and what fits stays as it is', async ({ page, server }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  // Forty times "a+" under one root and a table of seven columns are too wide for 390 pixels,
  // while $x$ fits. "1949." at the start of a line is read by Markdown as a list that begins at
  // 1949.
  const content = `So $\\sqrt{${'a+'.repeat(40)}b}$ and $x$ are it.\n\n1949. Then\n\n|${'中国历史|'.repeat(7)}\n|${'-|'.repeat(7)}`;
  // Six senders with a partner each, A to Ax and so on, put twelve columns side by side.
  const drawn = `sequenceDiagram\n${[...'ABCDEF'].map((name) => `${name}->>${name}x: go`).join('\n')}`;
  const metadata = {
    render_type: 'mermaid',
    response: content,
    code: { language: 'mermaid', content: drawn },
  };
  const student = await openAnswers(page, server, 'visualize', [metadata]);
  const text = student.answers.locator('.card .content');
  // How far the content can be moved sideways within its box; 0 where it fits.
  const room = (element: Element) => element.scrollWidth - element.clientWidth;
  const formulas = text.locator('.katex');
  for (const wide of [
    formulas.first(),
    text.locator('table'),
    student.answers.locator('.mermaid-container'),
  ]) {
    // Polled, because formulas and diagrams may reach their full width some time after the answer
    // appears.
    await expect.poll(() => wide.evaluate(room)).toBeGreaterThan(100);
  }
  // The short formula must stay part of its line and not become a scrolling box like the wide
  // ones.
  await expect(formulas.last()).toHaveCSS('display', 'inline');
  await expect(text.locator('ol')).toHaveCSS('padding-left', '45px');
  const letters = student.answers.locator('.mermaid-container text').first();
  // Guards against a diagram that is made to fit by shrinking: its letters must stay over 10
  // pixels high. Without a box the value is undefined and the check fails.
  expect((await letters.boundingBox())?.height).toBeGreaterThan(10);
});

test('a small page grows in steps, but not without end', async ({ page, server }) => {
  await page.setViewportSize({ width: 800, height: 2000 });
  // The step is code within a string, run by the small page and not by the test.
  const step = "document.body.insertAdjacentHTML('beforeend', '<p style=\"height:90px\">Step</p>')";
  // The first page adds eight paragraphs, at 50 to 400 ms. The second is as tall as its own frame
  // plus margins, so a frame that simply followed its content would grow, make the paragraph
  // taller and grow again.
  const contents = [
    `<script>for (let step = 1; step < 9; step += 1) setTimeout(() => ${step}, step * 50)</script>`,
    '<p style="height:100vh">Tall</p>',
  ];
  const pages = contents.map((content) => ({ render_type: 'html', code: { language: 'html', content } }));
  const student = await openAnswers(page, server, 'visualize', pages);
  const frames = student.answers.locator('iframe');
  const height = async (index: number) => (await frames.nth(index).boundingBox())?.height ?? 0;
  // Eight steps of 90 pixels make 720, and the margins bring it above that, so the frame must have
  // followed up to the last one.
  await expect.poll(() => height(0)).toBeGreaterThan(8 * 90);
  // Leaves time for growth without end to show before the height is measured.
  await page.waitForTimeout(1500);
  expect(await height(1)).toBeLessThan(600);
});

test('a small page that the tutor wrote works, but neither leaves nor reaches the app', async ({
  page,
  server,
}) => {
  // As it opens, the page posts messages to the windows above it, in the form of orders to the
  // app. The link to #end stays inside the page, the other one would lead out of it.
  const content = `<a href="#end">Down</a> <a href="${server.url}/icon.png">Away</a> <p id="end">End</p><script>
    top.postMessage(JSON.stringify({ secret: '', message: { type: 'compliance_youth' } }), '*');
    parent.postMessage([{ name: 'spliceRows', args: [0, 2, [], false] }], '*');
  </script>`;
  const metadata = { render_type: 'html', code: { language: 'html', content } };
  const student = await openAnswers(page, server, 'visualize', [metadata]);
  const small = student.transcript.frameLocator('iframe');
  await small.getByText('Away').click();
  // This works only if the click on the other link has left the small page in its frame.
  await small.getByText('Down').click();
  // The :target selector matches after the jump to #end has really happened, so links within the
  // page still work.
  await expect(small.locator('#end:target')).toHaveText('End');
  await expect(student.transcript.getByText('Show me', { exact: true })).toBeVisible();
  await expect(page).toHaveURL(/chat-/);
});

test('a small page takes in forms, keeps what it stores, tells and asks', async ({ page, server }) => {
  // Some ask until they hear a yes, others until they hear a no.
  const content = `<p style="height:2000px">Far above</p>
    <form onsubmit="check(); return false"><input required><button>Check</button></form>
    <button onclick="alert('Game over'); location.reload()">Give up</button>
    <script>
      localStorage.tries = localStorage.getItem('tries') || 0;
      function check() {
        localStorage.tries = Number(localStorage.tries) + 1;
        while (!confirm('Ready?'));
        while (confirm('Again?'));
        alert('Well done!');
        alert('Tries: ' + localStorage.getItem('tries'));
      }
    </script>`;
  const metadata = { render_type: 'html', code: { language: 'html', content } };
  const student = await openAnswers(page, server, 'visualize', [metadata]);
  const small = student.transcript.frameLocator('iframe');
  const note = small.getByRole('alert');
  // The field is required and still empty, so the browser holds the form back and check() does not
  // run. Otherwise the first note would already say 2.
  await small.getByRole('button', { name: 'Check' }).press('Enter');
  await small.getByRole('textbox').fill('7');
  await small.getByRole('textbox').press('Enter');
  // Both alerts of one run end up in the same note. To get there, the first loop needed a yes and
  // the second a no; one fixed reply to every question would leave check() in a loop.
  await expect(note).toHaveText('Well done! Tries: 1');
  // The form lies below 2000 pixels of text, so a note placed at the top of the small page would
  // be out of sight.
  await expect(note).toBeInViewport({ ratio: 1 });
  // Longer than a stray second tap takes.
  await note.click({ delay: 600 });
  await expect(note).toBeHidden();
  // The field still holds the 7, so the form is sent at once and the stored number goes from 1 to
  // 2.
  await small.getByRole('button', { name: 'Check' }).click();
  await expect(note).toContainText('Tries: 2');
  await small.getByRole('button', { name: 'Give up' }).click({ delay: 600 });
  // An empty field shows that the small page has reloaded; the note from just before the reload
  // must still be readable after it.
  await expect(small.getByRole('textbox')).toBeEmpty();
  await expect(note).toHaveText('Game over');
});

test('a film stops when the youth limits close the app', async ({ page, server }) => {
  // A sound stands in for the film: a video element plays it too, and playing or paused is what
  // counts here.
  const url = `${server.url}/api/english/sounds/uk/light.wav`;
  const artifacts = [{ type: 'video', url, filename: 'light.mp4' }];
  const student = await openAnswers(page, server, 'math_animator', [{ artifacts }]);
  const film = student.answers.locator('video');
  await expect(film).toHaveAttribute('src');
  // Muted, because browsers may refuse to start sound without a gesture. Looped, because a film
  // that reached its end would be paused by itself and the last check would prove nothing.
  await film.evaluate((video: HTMLVideoElement) => Object.assign(video, { muted: true, loop: true }).play());
  // Done once the film plays. A used time of 24 * 3600 = 86400 seconds is a whole day, so no daily
  // limit can leave anything over.
  Object.assign(youthOf(server.sandbox.world, { user_id: 1001 }), { enabled: true, used: 24 * 3600 });
  await student.comeBack();
  await expect(page.getByText(student.read(texts.dom_comp.youth_daily_limit_title))).toBeVisible();
  await expect(film).toHaveJSProperty('paused', true);
});
