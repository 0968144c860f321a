import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Slot } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { phoneBindingAddress } from '@/lib/account/phoneBinding';
import { useAuth } from '@/lib/session';

import BindPhoneScreen from '../../../routes/(auth)/bind-phone';
import { accountOf } from '../../../server/account';
import { openSession, SMS_CODE } from '../../../server/auth';
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';

test('a sign-in that needs a phone gets one, but only where this app began it', async () => {
  const sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox);
  const temporaryToken = openSession(sandbox.world, 'wx_821');
  const Start = () => <Text>Start</Text>;
  const Layout = () => (useAuth().isAuthenticated ? <Text>Home</Text> : <Slot />);
  renderRouter({ _layout: Layout, index: Start, '(auth)/bind-phone': BindPhoneScreen }, { initialUrl: '/' });

  act(() => router.navigate(`/(auth)/bind-phone?temp_token=${temporaryToken}`));
  fireEvent.changeText(screen.getByPlaceholderText('Phone number'), '13900000009');
  await act(async () => fireEvent.press(screen.getByRole('button', { name: 'Send Code' })));
  fireEvent.changeText(screen.getByPlaceholderText('Verification code'), SMS_CODE);
  expect(screen.getByRole('button', { name: 'Confirm Bind' })).toBeDisabled();

  act(() => router.navigate(phoneBindingAddress(temporaryToken)));
  fireEvent.press(screen.getByRole('button', { name: 'Confirm Bind' }));

  expect(await screen.findByText('Home')).toBeTruthy();
  const person = sandbox.world.people.find(({ username }) => username === 'wx_821');
  expect(person && accountOf(sandbox.world, person).phone).toBe('13900000009');
});
