/*
 * Checks voice, photos and files in the chat with the browser's media devices: what is recorded or
 * picked, what goes out to the server, and that devices are off again afterwards. Most tests open
 * the chat through openChat, whose transcript lives in an iframe, apart from the page's own input
 * field. What is sent is observed from outside, by wrapping the sandbox's fetch or by listening to
 * requests and socket frames. Such observers have to be in place before the step they watch.
 */
import { writeFile } from 'node:fs/promises';

import { texts } from '../src/i18n/texts';
import { expect, microphone, test, type Page } from './fixture';
import { personAt } from './person';

test.use(microphone);

const { chat } = texts;

async function openChat(page: Page) {
  const person = personAt(page);
  await person.enter();
  await page.goto('/chat/new');
  return { ...person, transcript: page.frameLocator('iframe') };
}

/** Whether any microphone or camera that the page has opened is still on. */
async function watchDevices(page: Page) {
  // The script is run before the page's own on every navigation, so this must be called before the
  // app is opened. Each newly loaded page starts with an empty list.
  await page.addInitScript(() => {
    const tracks: MediaStreamTrack[] = [];
    // getUserMedia fails without its mediaDevices as this, hence the bind.
    const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
    navigator.mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
    // A stopped track is "ended", so a single one still "live" means that a device is in use.
    Object.assign(window, { isDeviceOn: () => tracks.some((track) => track.readyState === 'live') });
  });
  return () => page.evaluate('isDeviceOn()');
}

test('what is said into a held button becomes the question, and the microphone is off again', async ({
  page,
  sandbox,
}) => {
  const recordings: string[] = [];
  const answer = sandbox.fetch;
  sandbox.fetch = async (request, connection) => {
    // A body can be read only once, so a clone is read here and the request itself goes on
    // untouched.
    if (request.url.endsWith('/stt')) recordings.push(await request.clone().text());
    return answer(request, connection);
  };
  const isMicrophoneOn = await watchDevices(page);
  const { button, transcript } = await openChat(page);
  await button(chat.switch_to_voice).click();

  await button(chat.voice_press_to_talk).hover();
  await page.mouse.down();
  await expect(button(chat.voice_release_to_send)).toBeVisible();
  expect(await isMicrophoneOn()).toBe(true);
  // Released at once, the recording is too short: a message appears, the microphone goes off and
  // nothing reaches the server.
  await page.mouse.up();
  await expect(page.getByRole('dialog')).toContainText('Recording too short');
  expect(await isMicrophoneOn()).toBe(false);
  await button(texts.common.ok).click();
  expect(recordings).toEqual([]);

  await button(chat.voice_press_to_talk).hover();
  await page.mouse.down();
  // Real time has to pass here, long enough for the recording to count.
  await page.waitForTimeout(1200);
  await page.mouse.up();
  await expect(page.getByRole('textbox')).toHaveValue('How do I solve a quadratic equation?');
  expect(await isMicrophoneOn()).toBe(false);
  // The list holds the one upload of the second press, with its file name and type as the form
  // data carries them.
  expect(recordings).toEqual([
    expect.stringMatching(/filename="recording.webm"\r\nContent-Type: audio\/webm/),
  ]);

  await button(texts.dom_ws.send).click();
  await expect(transcript.getByText('How do I solve a quadratic equation?')).toBeVisible();
});

test('a recording is given up where no answer comes, and the next one can begin', async ({
  page,
  sandbox,
}) => {
  // The page's clock is replaced before the app loads, so minutes of waiting can be skipped.
  await page.clock.install();
  const { button, read } = await openChat(page);
  await button(chat.switch_to_voice).click();
  // The answer is held back for 10 minutes, so it is the page that has to give up.
  sandbox.fault({ path: '/api/voice/stt', delayMs: 600_000 });
  await button(chat.voice_press_to_talk).hover();
  await page.mouse.down();
  await expect(button(chat.voice_release_to_send)).toBeVisible();
  await page.clock.fastForward('00:02');
  const sending = page.waitForRequest('**/api/voice/stt');
  await page.mouse.up();
  await sending;
  // After a minute and a half the page must still be waiting and not have given up early.
  await page.clock.fastForward('01:30');
  await expect(page.getByText(read(chat.voice_transcribing))).toBeVisible();
  // The last piece may just have gone out.
  await expect(async () => {
    // The first round brings the time since the release to about 211 seconds, 90 and then 121. If
    // the limit began anew with a late piece, the next round passes it.
    await page.clock.fastForward('02:01');
    await expect(page.getByRole('dialog')).toContainText(read(chat.voice_transcribe_failed), {
      timeout: 2000,
    });
  }).toPass();
  await button(texts.common.ok).click();
  await expect(button(chat.voice_press_to_talk)).toBeEnabled();
});

test('a microphone is asked for once, also where the browser tells of no lasting permission', async ({
  page,
}) => {
  await page.addInitScript(() => {
    // The permission reads as "prompt" whatever was granted. It is an EventTarget, so code that
    // listens for changes still works.
    navigator.permissions.query = async () =>
      Object.assign(new EventTarget() as PermissionStatus, { state: 'prompt' });
  });
  const { button } = await openChat(page);
  await button(chat.switch_to_voice).click();
  await button(chat.voice_press_to_talk).hover();
  await page.mouse.down();
  await button(texts.permission.purpose_continue).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // The browser may still be asked when the next press comes.
  await expect(async () => {
    // An earlier round may have left the mouse down, so it is released before the button is
    // pressed anew.
    await page.mouse.up();
    await button(chat.voice_press_to_talk).hover();
    await page.mouse.down();
    await expect(button(chat.voice_release_to_send)).toBeVisible({ timeout: 2000 });
  }).toPass();
  await page.mouse.up();
});

test('an answer is read aloud, again without asking the server', async ({ page }) => {
  const { button, transcript } = await openChat(page);
  await page.getByRole('textbox').fill('Hello');
  await button(texts.dom_ws.send).click();
  const speak = transcript.getByRole('button', { name: 'Play voice' });
  await expect(speak).toBeVisible({ timeout: 20_000 });

  let fetched = 0;
  // Adds 1 for a request whose address ends in /tts and 0 for any other.
  page.on('request', (request) => (fetched += Number(request.url().endsWith('/tts'))));
  for (let time = 0; time < 2; time += 1) {
    await speak.click();
    // The class comes with the playing and goes at its end, so the second press starts a new
    // playback and does not stop the first.
    await expect(speak).toHaveClass(/active/);
    await expect(speak).not.toHaveClass(/active/);
  }
  expect(fetched).toBe(1);
});

test('a straightened photo and a file go out with the question, and a file too large stays out', async ({
  page,
}) => {
  const isCameraOn = await watchDevices(page);
  const { button, transcript } = await openChat(page);
  await button(chat.attach_file).click();
  await button(chat.take_photo).click();
  await expect(page.getByRole('heading', { name: 'Take Photo' })).toBeVisible();
  // The same label serves twice: first to choose the camera from the menu, now to take the
  // picture.
  await button(chat.take_photo).click();
  await button(texts.dom_comp.doc_apply).click();
  await expect(page.getByText('Straightened')).toBeVisible();
  // The camera must be off as soon as the picture is taken, while it is still being looked at.
  expect(await isCameraOn()).toBe(false);
  await button(chat.use_photo).click();
  await page.getByRole('button', { name: /^photo_\d+\.jpg$/ }).click();
  await button(texts.dom_ws.close_image_preview).click();

  await button(chat.attach_file).click();
  const choosing = page.waitForEvent('filechooser');
  await button(chat.pick_file).click();
  const [notes, film] = [test.info().outputPath('notes.txt'), test.info().outputPath('film.txt')];
  await writeFile(notes, 'Notes');
  // 21 × 1024 × 1024 bytes are 22,020,096, just above the limit of 20 MB, which is 20,971,520.
  await writeFile(film, Buffer.alloc(21 * 1024 * 1024));
  // Both files are given at once, to show that the refused one does not take the other with it.
  await (await choosing).setFiles([notes, film]);
  await expect(page.getByRole('dialog')).toContainText('"film.txt" exceeds the 20MB per-file limit');
  await button(texts.common.ok).click();
  await page.getByRole('button', { name: 'notes.txt', exact: true }).click();
  // "Notes" has 5 bytes, about 0.005 KB, which is shown as 0.0.
  await expect(page.getByRole('dialog')).toContainText('TXT · 0.0 KB');
  await button(texts.common.ok).click();

  await button(texts.dom_ws.send).click();
  await expect(transcript.getByText('notes.txt')).toBeVisible();
  await expect(transcript.getByRole('button', { name: 'View image' })).toBeVisible();
  // A search on the page does not look into iframes, so this tells that the file has left the
  // input area.
  await expect(page.getByText('notes.txt')).toBeHidden();
});

test('homework that is photographed from the home screen goes out once, however quick the taps', async ({
  page,
}) => {
  const turns: string[] = [];
  // Listening starts before the app is entered, as frames sent earlier would be missed.
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => {
      if (String(payload).includes('"start_turn"')) turns.push(String(payload));
    }),
  );
  const { enter, button } = personAt(page);
  await enter();
  await button(texts.home.grade_homework).click();
  await button(chat.take_photo).dblclick();
  await button(texts.dom_comp.doc_apply).click();
  await button(chat.use_photo).dblclick();
  await expect(button(chat.use_photo)).toBeHidden();
  await expect(page.frameLocator('iframe').getByRole('button', { name: 'View image' })).toBeVisible();
  // Where the photo's button was, the chat has others.
  await expect(page.getByRole('textbox')).toBeVisible();
  // The lists must be equally long to match, so a second turn from the double taps would fail
  // here.
  expect(turns.map((turn) => JSON.parse(turn))).toMatchObject([{ content: '', photo_mode: 'grade' }]);

  // A document alone does not end it, so the next photo is graded, too.
  const answers = page.frameLocator('iframe').locator('#messages .assistant-row');
  // The first answer has to be there before more is sent, so that the counts below stand for one
  // turn each.
  await expect(answers).toHaveCount(1);
  await button(chat.attach_file).click();
  const choosing = page.waitForEvent('filechooser');
  await button(chat.pick_file).click();
  await (
    await choosing
  ).setFiles({ name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('Notes') });
  await button(texts.dom_ws.send).click();
  await expect(answers).toHaveCount(2);
  await button(chat.attach_file).click();
  await button(chat.take_photo).click();
  await button(chat.take_photo).click();
  await button(texts.dom_comp.doc_apply).click();
  await button(chat.use_photo).click();
  await button(texts.dom_ws.send).click();
  await expect(answers).toHaveCount(3);
  // The turn with only a document carries no photo_mode, and the photo after it is graded again.
  expect(turns.map((turn) => JSON.parse(turn).photo_mode)).toEqual(['grade', undefined, 'grade']);
});

test('a photo does not go out once the camera is closed, nor twice', async ({ page }) => {
  await page.addInitScript(() => {
    const { toBlob } = HTMLCanvasElement.prototype;
    // Turning the canvas into a file takes 700 ms longer, which leaves time to cancel in between.
    // It is a plain function because the canvas arrives as this.
    HTMLCanvasElement.prototype.toBlob = function (...wanted) {
      setTimeout(() => toBlob.apply(this, wanted), 700);
    };
  });
  const { enter, button } = personAt(page);
  await enter();
  await button(texts.home.grade_homework).click();
  await button(chat.take_photo).click();
  await button(texts.dom_comp.doc_apply).click();
  await button(chat.use_photo).click();
  // The disabled button shows that the photo is being prepared, so the cancelling falls into that
  // time.
  await expect(button(texts.dom_comp.doc_undo)).toBeDisabled();
  await button(texts.common.cancel).click();
  await expect(button(chat.use_photo)).toBeHidden();
  // Something absent counts as hidden at once, so the checks must wait until well after the 700
  // ms, when a late photo would have shown up.
  await page.waitForTimeout(2000);
  await expect(page.frameLocator('iframe').getByRole('button', { name: 'View image' })).toBeHidden();
  await expect(page.getByRole('button', { name: /^photo_/ })).toBeHidden();
});
