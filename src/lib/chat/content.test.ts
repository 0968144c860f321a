import {
  parseModelThinkingSegments,
  recomputeAnswerContent,
  silence,
  speak,
  spokenText,
  stripLeakedHandoffJson,
  TurnContentAccumulator,
  withoutOpenFormula,
} from './content';
import { toStreamEvent } from './events';

const piece = (content: string, call_id?: string, more = {}) =>
  toStreamEvent({
    type: 'content',
    content,
    metadata: { call_id, call_kind: 'llm_final_response' },
    ...more,
  });
const withdrawal = (call_id: string) =>
  toStreamEvent({
    type: 'progress',
    metadata: { trace_kind: 'call_status', call_state: 'complete', answer_visible: false, call_id },
  });

const written = (...events: ReturnType<typeof piece>[]) =>
  events.reduce((answer, event) => answer.push(event), new TurnContentAccumulator());

test('what one call says stays together, in lists it stays in the order of arrival', () => {
  const events = [piece('P', 'x'), piece('Q', 'y'), piece('R', 'x')];
  expect(written(...events).text).toBe('PRQ');
  expect(recomputeAnswerContent(events)).toBe('PQR');
});

test('a call that was withdrawn is silent, before and after', () => {
  const events = [piece('P', 'x'), piece('Q', 'y'), withdrawal('x'), piece('R', 'x'), piece('!')];
  expect(written(...events).text).toBe('Q!');
  expect(recomputeAnswerContent(events)).toBe('Q!');
});

test('only answers count, and the last word stays the last', () => {
  const planning = { type: 'content', content: 'plan', metadata: { call_kind: 'llm_planning' } };
  const withCall = { ...planning, metadata: { ...planning.metadata, call_id: 'x' } };
  const answer = written(toStreamEvent(withCall), toStreamEvent(planning)).appendTail('.');
  expect(answer.push(piece('A')).text).toBe('planA.');
});

test('pieces go where their numbers say, in whatever order they come', () => {
  const [one, two, three] = ['a', 'b', 'c'].map((text, index) => piece(text, 'x', { seq: index + 1 }));
  expect(written(three!, one!, two!, piece('!', 'x')).text).toBe('abc!');
});

test.each([
  ['', []],
  ['<think>\nHm</think>Answer', [{ kind: 'think', content: 'Hm', closed: true }, said('Answer')]],
  ['```\n<think>x</think>\n```', [said('```\n<think>x</think>\n```')]],
  ['<thinking>a</think>b', [{ kind: 'think', content: 'a</think>b', closed: false }]],
  ['A `<THINK a="1">`x`</think>` B', [said('A '), { kind: 'think', content: 'x', closed: true }, said(' B')]],
  ['<think>```<x>```</think>', [{ kind: 'think', content: '```<x>```', closed: true }]],
])('thoughts in %j', (source, segments) => expect(parseModelThinkingSegments(source)).toEqual(segments));

function said(content: string) {
  return { kind: 'text', content };
}

test.each([1, 3, 50])('an answer that comes in pieces of %i is said as the whole one is', (size) => {
  const source = 'A <think>one</think>B < C <thinking>two</thinking> D\n```<think>```<think>three';
  const pieces = source.match(new RegExp(`[^]{1,${size}}`, 'g')) ?? [];
  let answer = new TurnContentAccumulator();
  let speech = silence;
  for (const content of [...pieces, 'x']) {
    answer = answer.push(piece(content, 'x'));
    speech = speak(speech, answer);
  }
  expect(speech.text).toBe(spokenText(`${source}x`));
  expect(speak(speech, answer.push(withdrawal('x'))).text).toBe('');
});

test.each([
  ['Done.\n\n{"target": "notebook", "reason": "keep it"}', 'Done.'],
  ['A\n```json\n{"target":"chat","reason":"x"}\n```\nB', 'A\nB'],
  ['A {"target": "settings", "reason": "x"}', 'A {"target": "settings", "reason": "x"}'],
  [' no such word ', ' no such word '],
])('notes between models in %j', (source, clean) => expect(stripLeakedHandoffJson(source)).toBe(clean));

test.each([
  ['waits until it is whole', 'So $x^2 + \\frac{1}', 'So '],
  ['is whole', 'So $x^2$ is', 'So $x^2$ is'],
  ['follows another', 'So $x$ and \\(y', 'So $x$ and '],
  ['begins with a number', 'So $2x + ', 'So '],
  ['is on another line', 'Costs $\nHere', 'Costs $\nHere'],
  ['is a display formula', 'So $$x^2', 'So $$x^2'],
  ['is code', 'Use `$HOME` and `a', 'Use `$HOME` and `a'],
  ['is a price', 'It costs $5 and then', 'It costs $5 and then'],
  ['is a price in Chinese', '原价$5，现价$4，便宜', '原价$5，现价$4，便宜'],
  ['follows a price', 'It costs $5 and $x', 'It costs $5 and '],
  ['never ends', `The $ ${'sign '.repeat(40)}`, `The $ ${'sign '.repeat(40)}`],
])('a formula in an answer on its way %s', (_, text, shown) => {
  expect(withoutOpenFormula(text)).toBe(shown);
});
