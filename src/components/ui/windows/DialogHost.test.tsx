/*
 * Drives the `dialog` functions against a mounted `DialogHost` and checks both what is on the
 * screen and when the asker gets an answer. `ask` opens a question and hands back a mock that
 * receives the answer, and `controlled` supplies an action whose end the test decides, so that the
 * time in between can be looked at.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { switchLanguage } from '@/i18n';
import { dialog } from '@/lib/dialog';

import { DialogHost } from './DialogHost';

beforeEach(async () => {
  // Buttons are found by their label, and the first test ends in Chinese.
  await switchLanguage('en');
  render(<DialogHost />);
});

const press = async (name: string) =>
  act(async () => void fireEvent.press(screen.getByRole('button', { name })));
/**
 * Gives the mock and not the promise, since awaiting the answer would hang while the dialog is
 * still open.
 */
const ask = async (action?: () => Promise<unknown>) => {
  const answer = jest.fn();
  await act(async () => void dialog.confirm({ title: 'Delete it?', destructive: true, action }).then(answer));
  return answer;
};

/** An action that ends when the test says so. */
function controlled() {
  let succeed = () => {};
  let fail = (_: Error) => {};
  const action = jest.fn(
    () =>
      new Promise<void>((resolve, reject) => {
        succeed = resolve;
        fail = reject;
      }),
  );
  return {
    action,
    // Looks up `succeed` only when called, so after a second try it ends the promise of that try.
    succeed: () => act(async () => succeed()),
    fail: () => act(async () => fail(new Error())),
  };
}

test('every dialog is settled, also one that another covers', async () => {
  const told = jest.fn();
  const answer = await ask();
  await act(async () => void dialog.alert('No network').then(told));
  expect(screen.getByText('Error')).toBeTruthy();
  await act(() => switchLanguage('zh'));
  expect(screen.getByText('错误')).toBeTruthy();

  // Only the alert's own promise settles here; the question below it still waits.
  await press('确定');
  expect([told.mock.calls.length, answer.mock.calls.length]).toEqual([1, 0]);
  await press('取消');
  expect(answer).toHaveBeenCalledWith(false);
  expect(screen.queryByText('Delete it?')).toBeNull();
});

test('a failed action leaves the dialog open with the reason, for another try', async () => {
  const { action, fail, succeed } = controlled();
  const answer = await ask(action);
  const confirm = screen.getByRole('button', { name: 'Confirm' });
  // Both presses come in one `act`, like a fast double tap, and the action may start only once.
  await act(async () => {
    fireEvent.press(confirm);
    fireEvent.press(confirm);
  });
  expect(action).toHaveBeenCalledTimes(1);

  await fail();
  expect(screen.getByRole('alert')).toHaveTextContent('Something went wrong. Please try again.');
  expect(answer).not.toHaveBeenCalled();

  await press('Confirm');
  expect(screen.queryByRole('alert')).toBeNull();
  await succeed();
  expect(answer).toHaveBeenCalledWith(true);
  expect(screen.queryByText('Delete it?')).toBeNull();
});

test('someone who closes the dialog while the action runs still hears how it ended', async () => {
  const first = controlled();
  const done = await ask(first.action);
  await press('Confirm');
  await press('Close');
  expect(done).not.toHaveBeenCalled();
  await first.succeed();
  expect(done).toHaveBeenCalledWith(true);

  const second = controlled();
  const failed = await ask(second.action);
  await press('Confirm');
  await press('Close');
  // The dialog has gone by now, so the asker hears false and the reason appears in a message of
  // its own.
  await second.fail();
  expect(failed).toHaveBeenCalledWith(false);
  expect(screen.getByText('Something went wrong. Please try again.')).toBeTruthy();
  await press('OK');
});
