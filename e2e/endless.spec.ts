import { findChromium } from '../scripts/chromium.mjs';
import { addMessage, makeChat } from '../server/chat/sessions';
import { texts } from '../src/i18n/texts';
import { expect, test } from './fixture';
import { phone } from './person';
import { studentAt } from './student';

// As on phones, pages run apart from the app.
const args = ['--site-per-process', '--enable-features=IsolateSandboxedIframes'];
test.use({ launchOptions: { executablePath: findChromium(), args } });

test('a small page whose script never ends is closed, and the chat around it goes on', async ({
  page,
  server,
}) => {
  const student = studentAt(page);
  await student.enter();
  const { world } = server.sandbox;
  const owner = world.people.find(({ username }) => username === phone)?.user_id ?? 0;
  const chat = makeChat(world, owner, 'Earlier', ['Show me']);
  // All three are in view, and would open at once.
  for (const content of ['<p>Calm</p>', '<script>for (;;);</script>', '<p>Quiet</p>']) {
    const metadata = { render_type: 'html', code: { language: 'html', content } };
    const events = [{ type: 'result', metadata }];
    addMessage(world, chat, { role: 'assistant', capability: 'visualize', content: 'Here', events });
  }
  await page.setViewportSize({ width: 800, height: 2000 });
  await page.goto(`/chat/${chat.session_id}`);
  await expect(student.answers.getByText(student.read(texts.chat.interactive_stopped))).toBeVisible({
    timeout: 40_000,
  });
  const small = student.transcript.locator('iframe');
  await expect(small.first().contentFrame().getByText('Calm')).toBeVisible();
  await expect(small.last().contentFrame().getByText('Quiet')).toBeVisible();
  await student.ask('Explain functions');
  await student.answered(4);
});
