import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { BackHandler, DeviceEventEmitter } from 'react-native';

import { Screen } from './Screen';

const mockRouter = { canGoBack: () => true, back: jest.fn() };
let mockFocused = true;
jest.mock('expo-router', () => ({ useRouter: () => mockRouter, useIsFocused: () => mockFocused }));

test('the phone goes back as the header does, unless its button leaves at once or another screen is in front', () => {
  const leaveApp = jest.spyOn(BackHandler, 'exitApp').mockReturnValue();
  const onBack = jest.fn();
  const pressButton = () => act(() => void DeviceEventEmitter.emit('hardwareBackPress'));
  const show = (props: object) => (
    <Screen title="Step 2" {...props}>
      {null}
    </Screen>
  );

  render(show({ onBack }));
  fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  pressButton();
  expect(onBack).toHaveBeenCalledTimes(2);
  expect(mockRouter.back).not.toHaveBeenCalled();

  // In the app, the router listens too: here, only the system is left to answer.
  screen.rerender(show({ onBack, backButtonLeaves: true }));
  pressButton();
  mockFocused = false;
  screen.rerender(show({ onBack }));
  pressButton();
  expect(onBack).toHaveBeenCalledTimes(2);
  expect(leaveApp).toHaveBeenCalledTimes(2);
});
