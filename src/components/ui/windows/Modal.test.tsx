/*
 * Plays keyboard and back button events to an open sheet and reads the result from its root style
 * and its callbacks.
 */
import { act, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, Keyboard, Text } from 'react-native';

import { Modal } from './Modal';

test('a sheet above the keyboard moves with it, takes the back button, and hides it on closing', () => {
  const dismiss = jest.spyOn(Keyboard, 'dismiss');
  const onClose = jest.fn();
  const sheet = (visible: boolean) => (
    <Modal avoidKeyboard visible={visible} onClose={onClose} title="Create">
      <Text>Name</Text>
    </Modal>
  );
  render(sheet(true));

  const send = (event: string, data?: object) => act(() => void DeviceEventEmitter.emit(event, data));
  // The sheet's layer is padded by the keyboard's height, 300 here, and by 0 once it has gone.
  send('keyboardDidShow', { endCoordinates: { height: 300 } });
  expect(screen.root).toHaveStyle({ paddingBottom: 300 });
  send('keyboardDidHide');
  expect(screen.root).toHaveStyle({ paddingBottom: 0 });
  send('hardwareBackPress');
  expect(onClose).toHaveBeenCalledTimes(1);

  // Hiding unmounts the sheet, and the cleanup of its effect dismisses the keyboard.
  screen.rerender(sheet(false));
  expect(screen.toJSON()).toBeNull();
  expect(dismiss).toHaveBeenCalled();
});
