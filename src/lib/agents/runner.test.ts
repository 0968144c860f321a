import { unsent } from '@/lib/chat';
import { wordsLeftIn } from '@/lib/chat/fixtures';
import { dialog } from '@/lib/dialog';
import { pause } from '@/lib/follow';

import { newBot, talkOf, type Bot } from '../../../server/agents';
import { breakingLine } from '../../../server/breakingLine';
import { keptConversations } from './kept';
import { BotChatRunner } from './runner';

jest.mock('@/lib/session', () => ({ refresh: jest.fn(), onUserChange: jest.fn() }));

const line = breakingLine('13800000001');

let bot: Bot;
let close = () => {};
afterEach(() => close());

function open() {
  const runner = new BotChatRunner('b1');
  close = runner.open();
  const shown = () => runner.shown.get();
  async function until(isDone: () => unknown) {
    for (const end = Date.now() + 120_000; !isDone(); await pause(50)) {
      if (Date.now() > end) throw new Error(`Still waiting: ${JSON.stringify(shown())}`);
    }
  }
  return {
    runner,
    shown,
    until,
    online: () => until(() => runner.isConnected.get()),
    rows: () => shown().messages.map(({ content }) => content),
  };
}

beforeEach(() => {
  keptConversations().forget('b1');
  bot = newBot('b1', 'Newton', { history: talkOf(['Hello', 'Hi']) });
  line.world.bots.set(1001, [bot]);
  line.breakAt({ way: 'out', cut: 'last', at: 0 });
});

test('wherever the line breaks, a question is answered or can be sent again', async () => {
  const alert = jest.spyOn(dialog, 'alert').mockResolvedValue();
  const faults: string[] = [];

  async function run(next: Parameters<typeof line.breakAt>[0]) {
    bot.history = talkOf(['Hello', 'Hi']);
    keptConversations().forget('b1');
    line.breakAt(next);
    const { runner, shown, online, until, rows } = open();
    await until(() => shown().isLoaded);
    await until(() => runner.send('How, in short?'));
    for (let tries = 0; tries < 3; tries += 1) {
      await until(() => !shown().streaming);
      await online();
      await pause(500);
      if (!shown().messages.at(-1)?.failed) break;
      await runner.retry();
    }
    const ends = JSON.stringify(['Hello', 'Hi', 'How, in short?', 'Because it is so.']);
    const saved = bot.history.map(({ content }) => content);
    if (JSON.stringify(rows()) !== ends || JSON.stringify(saved) !== ends || alert.mock.calls.length) {
      faults.push(JSON.stringify({ ...next, rows: rows(), saved }));
    }
    close();
    return line.counts();
  }

  const counts = await run({ way: 'out', cut: 'last', at: 0 });
  expect(faults).toEqual([]);
  for (const way of ['out', 'in'] as const) {
    for (const cut of ['lost', 'last', 'silent'] as const) {
      for (let at = 1; at <= counts[way]; at += 1) await run({ way, cut, at });
    }
  }
  expect(faults).toEqual([]);
}, 120_000);

test('a conversation that is opened again shows at once, and is forgotten with its agent', async () => {
  const first = open();
  await first.online();
  expect(first.runner.send('/new')).toBe(true);
  expect(first.runner.send('Give me a long answer')).toBe(true);
  await first.until(() => first.runner.live.get()?.speech.text);
  close();

  const second = open();
  expect([second.rows().slice(0, 2), second.shown().streaming]).toEqual([['Hello', 'Hi'], true]);
  await second.online();
  await second.until(() => second.runner.live.get()?.speech.text);
  second.runner.stop();
  await second.until(() => !second.shown().streaming);
  expect(second.rows().slice(3)).toEqual(['Give me a long answer', expect.stringMatching(/\w/)]);
  close();

  keptConversations().forget('b1');
  expect(open().rows()).toEqual([]);
  close();
});

test.each(['lost', 'silent'] as const)(
  'an answer that is stopped on a %s line stays so, but not the answer to what another device asked since',
  async (cut) => {
    for (const isAskedElsewhere of [false, true]) {
      bot.history = talkOf(['Hello', 'Hi']);
      keptConversations().forget('b1');
      line.breakAt({ way: 'in', cut, at: 9 });
      const { runner, shown, online, until } = open();
      await online();
      runner.send('Give me a long answer');
      await until(() => line.counts().in >= 9);
      if (cut === 'lost') await until(() => !runner.isConnected.get());
      runner.stop();
      if (isAskedElsewhere) bot.history.push({ role: 'user', content: 'Why?' });
      await until(() => !runner.isConnected.get());
      await online();
      await pause(1000);
      expect([shown().streaming, bot.history.length]).toEqual(isAskedElsewhere ? [true, 4] : [false, 4]);
      close();
      await until(() => bot.history.at(-1)?.role === 'assistant');
    }
  },
);

test('a question of which nothing was heard is back in the field after the app was closed, and not before', async () => {
  await unsent.open('Lin');
  line.breakAt({ way: 'out', cut: 'silent', at: 2 });
  const { runner, online } = open();
  await online();
  runner.send('How, in short?');
  close();
  expect(wordsLeftIn('agent b1')).toBe('');
  await unsent.open('Chen');
  await unsent.open('Lin');
  expect(wordsLeftIn('agent b1')).toBe('How, in short?');
});

test('a failed reading says so and leaves what was there, and a closed screen opens no line', async () => {
  const { runner, shown, online, rows } = open();
  await online();
  line.world.bots.set(1001, []);
  await runner.read();
  expect([rows(), shown().loadError]).toMatchObject([['Hello', 'Hi'], { status: 404 }]);
  close();

  // A line that can't be opened either tells less.
  const warning = jest.spyOn(console, 'warn').mockReturnValue();
  const deleted = open();
  await pause(5000);
  warning.mockRestore();
  expect(deleted.shown().loadError).toMatchObject({ status: 404 });
  line.world.bots.set(1001, [bot]);
  close();

  line.breakAt({ way: 'out', cut: 'last', at: 0 });
  open();
  close();
  await pause(3000);
  expect(line.counts()).toEqual({ out: 0, in: 0 });
});

test('only saved answers can be deleted, with their questions', async () => {
  const { runner, online, rows, shown, until } = open();
  await online();
  runner.send('How, in short?');
  await until(() => !shown().streaming);
  const [, hi, , fresh] = shown().messages;
  await expect(runner.remove(fresh?.id ?? 0)).rejects.toThrow('been saved yet');
  await runner.remove(hi?.id ?? 0);
  expect(rows()).toEqual(['How, in short?', 'Because it is so.']);
  expect(bot.history).toHaveLength(2);
});
