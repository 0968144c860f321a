import { ask, submitReply } from './commands';
import { markSent, openConversation, receive, type ConversationState, type Task } from './conversation';
import { toStreamEvent } from './events';
import { message } from './fixtures';
import { load, settle } from './saved';
import type { ChatMessage } from './types';
import { catchUp, comeBack, tick } from './watch';

const start = ask(openConversation({ sessionId: 'new' }), { text: 'Why?' }, { now: 1, language: 'en' });
const hear = (state: ConversationState, now: number, event: object) =>
  receive(state, toStreamEvent({ turn_id: 't', ...event }), now);
const running = hear(start, 1000, { type: 'content', content: 'So' });
const card = { tool_metadata: { ask_user: { question: 'Which?' } } };
const question = message(5, null, { content: 'Why?' });
const preferences = { capability: '', selected_branches: {}, mastery_path_id: '' };
const session = { session_id: 's', title: '', capability: '', preferences, message_count: 1, updated_at: 0 };
const minutes = (count: number) => count * 60_000;

const after = (state: ConversationState, from: number, to: number, isConnected = true): ConversationState => {
  let next = { ...state, tasks: [] as readonly Task[] };
  for (let now = from; now <= to; now += 1000) next = tick(next, now, isConnected);
  return next;
};
const count = ({ tasks }: ConversationState, type: Task['type']) =>
  tasks.filter((task) => task.type === type).length;

describe('a silent turn', () => {
  test('is resumed every three minutes, and given up at the fifth time', () => {
    expect(count(after(running, 1000, minutes(3)), 'resume')).toBe(0);
    const resumed = after(running, 1000, minutes(13));
    expect([count(resumed, 'resume'), resumed.turn === null]).toEqual([4, false]);
    const heard = hear(resumed, minutes(13), { type: 'content', content: '!' });
    const over = after(heard, minutes(13), minutes(17));
    expect(over).toMatchObject({ turn: null, failed: {} });
    expect(over.tasks.at(-1)).toMatchObject({ type: 'read', rejoin: true });
  });

  test('is over once the server no longer works on it', () => {
    const silent = after(running, 1000, minutes(4));
    expect(silent.tasks.at(-1)).toMatchObject({ type: 'read' });
    const read = (state: ConversationState, now: number, active_turn_id: string | null, ...more: object[]) =>
      load(state, { ...session, active_turn_id, messages: [question, ...more] as ChatMessage[] }, now, true);
    expect(read(silent, minutes(4), 't')).toMatchObject({ turn: { id: 't' } });
    expect(read(running, 2000, null)).toMatchObject({ turn: { id: 't' } });
    expect(read(silent, minutes(4), null)).toMatchObject({ turn: null, failed: {} });
    const saved = message(6, 5, { role: 'assistant', content: 'So it is' });
    expect(read(silent, minutes(4), null, saved)).toMatchObject({ turn: null, failed: undefined });

    // Another device has stopped it, and edited the question before or after that showed here.
    const goneOn = [message(7, null), message(8, 7, { role: 'assistant' })];
    expect(read(silent, minutes(4), null, ...goneOn)).toMatchObject({ turn: null, failed: undefined });
    const failed = read(silent, minutes(4), null);
    expect(read(failed, minutes(5), null, message(7, null))).toMatchObject({ failed: {} });
    const later = read(failed, minutes(5), null, ...goneOn);
    expect([later.failed, later.messages.map(({ id }) => id)]).toEqual([undefined, [5, 7, 8]]);
  });

  test('is waited for without a connection, and while it waits for the person', () => {
    expect(after(running, 1000, minutes(60), false)).toMatchObject({ turn: { resumes: 0 } });
    const asking = hear(running, 1000, { type: 'tool_result', metadata: card });
    expect(after(asking, 1000, minutes(60))).toMatchObject({ turn: { resumes: 0 } });
  });

  test('of which nothing was heard at all is looked for, unless it still waits for the line', () => {
    expect(count(after(start, 0, minutes(10), false), 'read')).toBe(0);
    const sent = markSent(start, start.asked!, minutes(2));
    expect(count(after(sent, 0, minutes(4)), 'read')).toBe(0);
    const looking = after(sent, 0, minutes(5));
    expect(count(looking, 'read')).toBe(1);
    expect(settle(looking, null, false, minutes(5))).toMatchObject({ turn: null, failed: {} });
  });
});

describe('a reply', () => {
  const reply = { messageId: undefined, commandId: 'c', now: 1000 };
  const replied = submitReply(running, { text: 'Red', answers: [{ questionId: 'q', text: 'Red' }] }, reply);
  const sends = ({ tasks }: ConversationState) =>
    tasks.flatMap((task) => (task.type === 'send' ? [task.command] : []));
  const alerts = ({ tasks }: ConversationState) => tasks.filter(({ type }) => type === 'alert');

  test('goes out three times as it was, and is then given back', () => {
    const waited = after(replied, 1000, 31_000);
    expect(sends(waited)).toEqual([replied.reply?.command, replied.reply?.command]);
    expect(waited).toMatchObject({ reply: null, replyFailures: 1 });
    expect(alerts(waited)).toHaveLength(1);
  });

  test.each([
    ['accepted', { type: 'command_ack', command_id: 'c', accepted: true }, null, 0],
    ['refused', { type: 'command_ack', command_id: 'c', accepted: false, message: 'No' }, null, 1],
    ['not understood', { type: 'protocol_error', error_code: 'invalid_command' }, null, 1],
    ['another one', { type: 'command_ack', command_id: 'd' }, expect.anything(), 0],
    [
      'refused elsewhere',
      { type: 'protocol_error', error_code: 'invalid_command', session_id: 'x' },
      expect.anything(),
      0,
    ],
  ])('is %s', (_, event, left, replyFailures) => {
    const heard = hear(replied, 2000, { command_type: 'submit_user_reply', turn_id: undefined, ...event });
    expect(heard).toMatchObject({ reply: left, replyFailures });
  });

  test('waits for what was missed, since that may show it answered', () => {
    const asking = hear(running, 1000, { type: 'tool_result', seq: 5, metadata: card });
    const answered = { type: 'progress', seq: 6, metadata: { ask_user_resolved: true } };
    const given = submitReply(asking, { text: 'Red' }, reply);
    expect(hear(given, 2000, answered)).toMatchObject({ reply: null, turn: { askUser: { resolved: true } } });
    const back = { ...catchUp(given, 5000), tasks: [] };
    expect(sends(tick(back, 5000, true))).toEqual([]);
    expect(sends(tick(back, 7000, true))).toHaveLength(1);
  });

  test('given before says nothing about the next one, and none can be given to no turn', () => {
    const refusal = { type: 'protocol_error', error_code: 'invalid_command', turn_id: undefined };
    const again = submitReply(hear(replied, 2000, refusal), { text: 'Blue' }, { ...reply, commandId: 'd' });
    expect(again).toMatchObject({ reply: { command: { text: 'Blue' } }, replyFailures: 1 });
    const unheard = submitReply(openConversation({ sessionId: 'new' }), { text: '' }, reply);
    expect(alerts(unheard)).toHaveLength(1);
    expect(unheard.replyFailures).toBe(1);
  });

  test('to an older answer goes to its turn, whatever runs now', () => {
    const older = {
      ...running,
      messages: [message(5, null, { events: [toStreamEvent({ turn_id: 'older' })] })],
    };
    const { reply: sent } = submitReply(older, { text: 'Red' }, { ...reply, messageId: 5 });
    expect(sent?.command.turn_id).toBe('older');
  });
});

test('a conversation at rest is read when the person comes back, since another device may have gone on', () => {
  const atRest = load(
    openConversation({ sessionId: 's' }),
    { ...session, messages: [question], active_turn_id: null },
    1,
    false,
  );
  for (const back of [comeBack(atRest, 9000), catchUp(atRest, 9000)]) expect(count(back, 'read')).toBe(1);
  const others = [openConversation({ sessionId: 'new' }), openConversation({ sessionId: 's' }), running];
  for (const state of others) expect(comeBack(state, 9000)).toBe(state);
  expect(comeBack(atRest, 1000)).toBe(atRest);
});
