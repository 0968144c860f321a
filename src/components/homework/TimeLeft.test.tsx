import { act, render, screen } from '@testing-library/react-native';

import { TimeLeft } from './TimeLeft';

let mockAhead = 0;
jest.mock('@/lib/http', () => ({
  ...jest.requireActual('@/lib/http'),
  serverNow: () => Date.now() + mockAhead,
}));

const start = Date.parse('2026-03-01T10:00:00Z');
const pass = (seconds: number) => act(() => jest.advanceTimersByTimeAsync(seconds * 1000));

function countTo(seconds: number, onLookAgain = jest.fn()) {
  const onOver = jest.fn();
  const drawn = (deadline: number) => (
    <TimeLeft deadlineTs={start / 1000 + deadline} isOver={false} onOver={onOver} onLookAgain={onLookAgain} />
  );
  const { rerender } = render(drawn(seconds));
  return { onOver, onLookAgain, moveTo: (deadline: number) => rerender(drawn(deadline)) };
}

beforeEach(() => {
  mockAhead = 0;
  jest.useFakeTimers({ now: start });
});
afterEach(() => jest.useRealTimers());

test('the time ends once, at the deadline, unless there is more of it by then', async () => {
  const { onOver, onLookAgain, moveTo } = countTo(3661);
  expect(screen.getByText('1:01:01 left')).toBeOnTheScreen();
  await pass(3655);
  expect(onLookAgain).toHaveBeenCalledTimes(1);
  moveTo(3720);
  await pass(64);
  expect(screen.getByText('00:01 left')).toBeOnTheScreen();
  expect(onOver).not.toHaveBeenCalled();
  await pass(10);
  expect(onOver.mock.calls).toEqual([[true]]);
});

test('a deadline that has passed before is told apart', () => {
  expect(countTo(0).onOver.mock.calls).toEqual([[false]]);
});

test('a phone whose clock is set forward does not end the time', async () => {
  const { onOver } = countTo(
    600,
    jest.fn(() => (mockAhead = -3_600_000)),
  );
  jest.setSystemTime(start + 3_600_000);
  await pass(60);
  expect(onOver).not.toHaveBeenCalled();
  expect(screen.getByText('09:00 left')).toBeOnTheScreen();
});
