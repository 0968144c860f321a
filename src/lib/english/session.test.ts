import type { DueWord, WordKind, WordSchedule } from './client';
import { menuCard, menuQuestion } from './fixtures';
import { consumeNext, enqueue } from './queue';
import type { PendingWord } from './readGateClient';
import { learn, openSession, type LearnEvent, type Session } from './session';

/** Noon on this device. */
const now = new Date(2026, 0, 15, 12).getTime() / 1000;
const hour = 3600;
const day = 24 * hour;

const due = (kind: WordKind, word_id: number, due_at = now, round_no: number | null = null): DueWord => ({
  kind,
  word_id,
  due_at,
  round_no,
});
const never: WordSchedule = { fsrs_due: 0, consolidate_due_at: 0, quiz_round: 0, quiz_next_at: 0 };
const readGate = { pending_count: 0, retry_limit: 3, review_enabled: false };
const left: PendingWord[] = [7, 8].map((word_id) => ({
  word_id,
  word: 'old',
  phonetic_us: '',
  phonetic_uk: '',
}));

const play = (session: Session, ...events: LearnEvent[]) =>
  events.reduce((before, event) => learn(before, event, now), session);
const open = (...words: DueWord[]) => play(openSession(false), { type: 'queue loaded', words });

/** Has the word that is loading arrive. */
function arrive(session: Session): Session {
  const { task } = session;
  if (task?.do !== 'load word') throw new Error(`It does not load a word: ${JSON.stringify(task)}`);
  const { item } = task;
  const isNew = item.kind === 'new_word';
  return play(
    session,
    isNew
      ? { type: 'card loaded', item, card: menuCard }
      : { type: 'question loaded', item, question: menuQuestion },
  );
}

const answered = (session: Session, input: string, schedule = never) =>
  play(session, { type: 'write', input }, { type: 'answer' }, { type: 'answer graded', schedule });

function checked(session: Session, option: string): Session {
  const check = { stem: '', options: ['menu', 'meun'], answer: 'Menu' };
  return play(
    session,
    { type: 'turn' },
    { type: 'check loaded', check },
    { type: 'pick', option },
    { type: 'check reported' },
  );
}

test('whatever is due goes before new words, the oldest and then the first queued before the others', () => {
  const later = due('review', 4, now + 1);
  const queue = [due('new_word', 1, now - day), due('review', 2), due('consolidate', 3), later];
  expect(consumeNext(queue, now)?.word_id).toBe(2);
  expect(consumeNext([...queue, due('quiz_round', 5, now - 1, 1)], now)?.word_id).toBe(5);
  expect(consumeNext([later, due('new_word', 1, now + day)], now)?.word_id).toBe(1);
  expect(consumeNext([later], now)).toBeUndefined();
  expect(enqueue([later], [due('review', 4), due('consolidate', 4)])).toEqual([later, due('consolidate', 4)]);
});

test('a new word is checked until it is right, and then read aloud before the next one comes', () => {
  const first = arrive(
    play(open(due('new_word', 1), due('new_word', 2)), { type: 'read gate loaded', readGate }),
  );
  const wrong = checked(first, 'meun');
  expect(wrong).toMatchObject({ seq: 1, task: null, phase: { flipped: false, wrong: true, check: null } });
  const right = checked(wrong, 'menu');
  expect(right).toMatchObject({
    seq: 2,
    task: null,
    gates: [{ word: 'menu', phonetic: 'us', stage: 'learning' }],
  });
  const [gate] = right.gates;
  if (!gate) throw new Error('No gate');
  const next = play(right, { type: 'read done', gate });
  expect(next.task).toMatchObject({ do: 'load word', item: { word_id: 2 } });
  expect(play(next, { type: 'read done', gate })).toBe(next);
});

test('after new words, the server is asked for their first checks before the day counts as done', () => {
  const over = checked(arrive(open(due('new_word', 1))), 'menu');
  expect(over.task).toEqual({ do: 'load queue' });
  expect(play(over, { type: 'queue loaded', words: [due('first_test', 1)] }).task).toMatchObject({
    item: { kind: 'first_test' },
  });
  expect(play(over, { type: 'queue loaded', words: [] }).phase).toEqual({ kind: 'done' });
});

test('an answer is sent once, and is kept open where it did not arrive', () => {
  const asked = play(arrive(open(due('quiz_round', 1, now, 2))), { type: 'write', input: 'mennu' });
  const sent = learn(asked, { type: 'answer' }, now + 1.5);
  expect(sent.task).toEqual({
    do: 'submit answer',
    answer: {
      wordId: 1,
      kind: 'quiz',
      round: 2,
      questionType: 'cn_to_word',
      correct: true,
      latencyMs: 1500,
      hinted: false,
    },
  });
  for (const again of [{ type: 'answer' }, { type: 'write', input: 'x' }, { type: 'next' }] as const) {
    expect(play(sent, again)).toBe(sent);
  }
  const failed = play(sent, { type: 'failed', error: 'No network' });
  expect(failed).toMatchObject({
    task: null,
    phase: { input: 'mennu', feedback: null, error: 'No network' },
  });
  expect(play(failed, { type: 'answer' }).task).toMatchObject({ do: 'submit answer' });
});

test('a question that can not be heard is put off, and asked anew a minute later', () => {
  const asked = arrive(open(due('review', 1), due('review', 2)));
  const next = play(asked, { type: 'put off' });
  expect(next).toMatchObject({ seq: 1, task: { do: 'load word', item: { word_id: 2 } } });
  expect(play(next, { type: 'put off' }, { type: 'answer', option: '菜单' })).toBe(next);
  const rest = answered(arrive(next), 'menu');
  expect(play(rest, { type: 'next' })).toMatchObject({
    phase: { kind: 'waiting', until: now + 60 },
    queue: [due('review', 1, now + 60)],
  });
});

test.each([
  ['later today', now + hour, { kind: 'waiting', until: now + hour }],
  ['tomorrow', now + day, { kind: 'done' }],
])(
  'with nothing due before %s, the finished card goes, and the session goes on by itself',
  (_, at, phase) => {
    const schedule = { ...never, consolidate_due_at: at, quiz_round: 2 };
    const rest = play(answered(arrive(open(due('first_test', 1))), 'wrong', schedule), { type: 'next' });
    expect(rest).toMatchObject({ phase, task: null, seq: 1, queue: [due('consolidate', 1, at)] });
    expect(play(rest, { type: 'tick' })).toBe(rest);
    const woken = learn(rest, { type: 'tick' }, at);
    expect(woken.task).toMatchObject({ do: 'load word', item: { kind: 'consolidate' } });
    expect(learn(woken, { type: 'tick' }, at)).toBe(woken);
  },
);

test('an empty bank is done, and what could not be loaded is never taken for that', () => {
  expect(open().phase).toEqual({ kind: 'done' });
  const unread = play(openSession(false), { type: 'failed', error: 'Down' });
  expect(unread.phase).toEqual({ kind: 'failed', error: 'Down' });
  expect(play(unread, { type: 'tick' }).task).toEqual({ do: 'load queue' });

  const unasked = play(open(due('review', 1)), { type: 'failed', error: 'Down' });
  const polled = play(unasked, { type: 'tick' });
  expect(polled).toMatchObject({ phase: { kind: 'failed' }, task: { item: { word_id: 1 } } });
  const retried = play(polled, { type: 'retry' });
  expect(retried).toEqual({ ...polled, phase: { kind: 'loading' } });
  expect(retried.task).toBe(polled.task);

  // A quiz is only planned anew by the person.
  const unplanned = play(openSession(true), { type: 'failed', error: 'Down' });
  expect(play(unplanned, { type: 'tick' })).toBe(unplanned);
  expect(play(unplanned, { type: 'retry' }).task).toEqual({ do: 'start quiz' });
});

test('an open word to read is never replaced, and the session goes on after the last', () => {
  const begun = arrive(
    play(open(due('new_word', 1), due('new_word', 2)), { type: 'read gate loaded', readGate }),
  );
  let session = play(checked(begun, 'menu'), { type: 'read pending', words: left });
  expect(session.gates.map(({ wordId }) => wordId)).toEqual([1, 7, 8]);
  for (const gate of session.gates) {
    expect(session.task).toBeNull();
    session = play(session, { type: 'read done', gate });
  }
  expect(session.task).toMatchObject({ item: { word_id: 2 } });

  const between = play(arrive(session), { type: 'read pending', words: left.slice(0, 1) });
  const [gate] = between.gates;
  if (!gate) throw new Error('No gate');
  expect(play(between, { type: 'read done', gate })).toEqual({ ...between, gates: [] });
});

test.each([
  [due('quiz_round', 1, now, 3), 'menu', false, 'quiz'],
  [due('quiz_round', 1, now, 2), 'menu', true, undefined],
  [due('review', 1), 'menu', true, 'review'],
  [due('consolidate', 1), 'menu', false, undefined],
  [due('review', 1), 'wrong', true, undefined],
])(
  'after %j, answered "%s", the word is read aloud where it should be',
  (item, input, review_enabled, stage) => {
    const asked = arrive(
      play(open(item), { type: 'read gate loaded', readGate: { ...readGate, review_enabled } }),
    );
    const next = play(
      answered(asked, input, { ...never, fsrs_due: now + day }),
      { type: 'next' },
      { type: 'next' },
    );
    expect(next.gates.map((gate) => gate.stage)).toEqual(stage ? [stage] : []);
    expect(next.queue).toHaveLength(stage ? 0 : 1);
  },
);
