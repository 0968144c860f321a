import { ask, submitReply } from './commands';
import { openConversation, receive, type ConversationState, type Task } from './conversation';
import { toStreamEvent } from './events';
import { message } from './fixtures';
import { tick } from './watch';

const start = ask(openConversation({ sessionId: 'new' }), { text: 'Why?' }, { now: 0, language: 'en' });
const hear = (state: ConversationState, now: number, event: object) =>
  receive(state, toStreamEvent({ turn_id: 't', ...event }), now);
const running = hear(start, 1000, { type: 'content', content: 'So' });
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

  test('is waited for without a connection, and while it waits for the person', () => {
    expect(after(running, 1000, minutes(60), false)).toMatchObject({ turn: { resumes: 0 } });
    const metadata = { tool_metadata: { ask_user: { question: 'Which?' } } };
    const asking = hear(running, 1000, { type: 'tool_result', metadata });
    expect(after(asking, 1000, minutes(60))).toMatchObject({ turn: { resumes: 0 } });
  });

  test('of which nothing was heard at all has failed', () => {
    expect(after(start, 0, minutes(3))).toMatchObject({ turn: null, failed: {} });
  });
});

describe('a reply', () => {
  const reply = { messageId: undefined, commandId: 'c', now: 1000 };
  const replied = submitReply(running, { text: 'Red', answers: [{ questionId: 'q', text: 'Red' }] }, reply);
  const alerts = ({ tasks }: ConversationState) => tasks.filter(({ type }) => type === 'alert');

  test('goes out three times as it was, and is then given back', () => {
    const waited = after(replied, 1000, 31_000);
    const sends = waited.tasks.flatMap((task) => (task.type === 'send' ? [task.command] : []));
    expect(sends).toEqual([replied.reply?.command, replied.reply?.command]);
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
