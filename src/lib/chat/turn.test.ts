import { toStreamEvent } from './events';
import { detectAssistantStatus, elapsedLabel, newTurn } from './turn';

const event = (type: string, call_kind?: string, stage?: string) =>
  toStreamEvent({ type, stage, metadata: { call_kind } });

test.each([
  ['thinking', []],
  ['draft', [event('content', 'llm_final_response', 'reasoning')]],
  ['quiz', [event('tool_call', undefined, 'quizzing'), event('progress')]],
  ['tool', [event('content', 'llm_final_response'), event('tool_call')]],
  ['explore', [event('thinking', 'agent_loop_round')]],
  ['answer', [event('content', 'agent_loop_round')]],
  ['plan', [event('thinking', 'llm_planning')]],
] as const)('the tutor is at "%s"', (status, events) => expect(detectAssistantStatus(events)).toBe(status));

test.each([
  [0, '0s'],
  [42.4, '42s'],
  [180, '3m'],
  [185, '3m 5s'],
  [3725, '1h 2m'],
])('%d seconds are %s, however the clocks differ', (seconds, label) => {
  const turn = newTurn(5000, { firstTime: 1_800_000_000, lastTime: 1_800_000_000 + seconds / 2 });
  expect(elapsedLabel(turn, 5000 + (seconds / 2) * 1000)).toBe(label);
  expect(elapsedLabel(newTurn(0, {}), 9000)).toBe('');
});
