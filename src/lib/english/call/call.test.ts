import { newCall, nextCall, overallScore, type Call, type CallNews } from './call';

const nothing = { text: '', index: 0, scores: null, session_id: undefined, code: '' };
const play = (...news: ({ type: string } & Partial<Call> & Record<string, unknown>)[]) =>
  news.reduce((call, each) => nextCall(call, { ...nothing, ...each } as CallNews), newCall);
const said = ({ lines }: Call) => lines.map(({ role, text, tag }) => [role, text, tag].join(' ').trim());

test('both sides are written down, with the tasks that were done', () => {
  const call = play(
    { type: 'session_started', session_id: 9 },
    { type: 'ai_partial', text: 'Hello ' },
    { type: 'ai_partial', text: 'there' },
    { type: 'ai_done', text: 'Hello there ' },
    { type: 'task_point_done', index: 1 },
    { type: 'user_done', text: ' ' },
    { type: 'user_done', text: 'A tea' },
    { type: 'user_done', text: 'please' },
    { type: 'ai_partial', text: 'Here' },
  );
  expect(said(call)).toEqual(['ai Hello there', 'user A tea please 1']);
  expect(call).toMatchObject({ sessionId: 9, turn: 'speaking', reply: 'Here', done: [1] });
  expect(nextCall(call, { type: 'interrupted' })).toMatchObject({ turn: 'user_turn', reply: '' });
});

test('only the last lines stay, each with its own id', () => {
  const turns = Array.from({ length: 13 }, (_, index) => ({
    type: index % 2 ? 'ai_done' : 'user_done',
    text: `${index}`,
  }));
  const { lines } = play(...turns);
  expect(lines.map(({ text }) => Number(text))).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]);
  expect(new Set(lines.map(({ id }) => id)).size).toBe(12);
});

test('a call ends once, as it ended first', () => {
  const live = { grammar_accuracy: 4 };
  const ended = play({ type: 'assessment', scores: live }, { type: 'session_ended', scores: { fluency: 1 } });
  expect(ended).toMatchObject({ phase: 'ended', scores: live });
  expect(nextCall(ended, { type: 'failed', code: 'ws_closed' })).toBe(ended);
  expect(play({ type: 'error', code: 'busy' }).phase).toBe('calling');
  expect(play({ type: 'hung_up' }, { type: 'error', code: 'upstream_unavailable' }).phase).toBe('failed');
});

test('the overall score counts what is known', () => {
  expect(overallScore({ grammar_accuracy: 3, fluency: 4.25, intelligibility: undefined })).toBe(73);
  expect(overallScore({})).toBe(0);
});
