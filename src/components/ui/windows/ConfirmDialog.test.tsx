/*
 * Renders the dialog with one cancel and one plain button and counts the calls of each through two
 * shared mocks, which are cleared before each test.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';

import { ConfirmDialog, type ConfirmDialogProps } from './ConfirmDialog';

const cancel = jest.fn();
const wipe = jest.fn();

const dialog = (props: Partial<ConfirmDialogProps>) => (
  <ConfirmDialog
    visible
    title="Wipe memory"
    message=""
    buttons={[
      { text: 'Cancel', style: 'cancel', onPress: cancel },
      { text: 'Wipe', onPress: wipe },
    ]}
    {...props}
  />
);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

beforeEach(() => jest.clearAllMocks());

test('the confirmation word frees every button but cancel, which always works', () => {
  const word = { confirmWord: 'DELETE', confirmHint: 'Type DELETE' };
  render(dialog(word));
  fireEvent.changeText(screen.getByPlaceholderText('Type DELETE'), 'DELET');
  press('Wipe');
  press('Cancel');
  expect([wipe.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 1]);

  // Both words are trimmed and lowercased before they are compared, so this one matches where
  // DELET did not.
  fireEvent.changeText(screen.getByPlaceholderText('Type DELETE'), ' delete ');
  press('Wipe');
  expect(wipe).toHaveBeenCalledTimes(1);

  // Hiding the dialog clears the typed word, so that it has to be typed again the next time.
  screen.rerender(dialog({ ...word, visible: false }));
  screen.rerender(dialog(word));
  expect(screen.getByPlaceholderText('Type DELETE').props.value).toBe('');
});

test('while something runs no button works, but the dialog can still be closed', () => {
  render(dialog({ busy: true }));
  press('Wipe');
  press('Cancel');
  expect([wipe.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 0]);

  // With no `onClose` given, the close mark falls back on the cancel button's action, though that
  // button itself is disabled.
  press('Close');
  expect(cancel).toHaveBeenCalledTimes(1);

  const onClose = jest.fn();
  screen.rerender(dialog({ busy: true, onClose }));
  press('Close');
  expect([onClose.mock.calls.length, cancel.mock.calls.length]).toEqual([1, 1]);
});
