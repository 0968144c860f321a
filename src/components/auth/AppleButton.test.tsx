import { QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';

import { DialogHost } from '@/components/ui/windows/DialogHost';
import { queryClient } from '@/lib/query';
import { requestAppleToken } from '@/platform/apple';

import LoginScreen from '../../../routes/(auth)/login';

jest.mock('@/platform/apple', () => ({ isAppleOffered: async () => true, requestAppleToken: jest.fn() }));

const settle = () => act(async () => undefined);

async function openLogin() {
  const Login = () => (
    <QueryClientProvider client={queryClient}>
      <LoginScreen />
      <DialogHost />
    </QueryClientProvider>
  );
  renderRouter({ login: Login }, { initialUrl: '/login' });
  await settle();
  return screen.findByRole('button', { name: 'Sign in with Apple' });
}

test('the Apple button waits while a sign-in runs, and who closes the sheet hears nothing', async () => {
  let closeSheet = (_: 'cancelled') => {};
  jest.mocked(requestAppleToken).mockReturnValue(new Promise((resolve) => (closeSheet = resolve)));
  const apple = await openLogin();
  expect(screen.getByRole('button', { name: 'Login' })).toBeDisabled();
  for (const name of ['Phone number', 'Verification code']) {
    fireEvent.changeText(screen.getByPlaceholderText(name), '13800000001');
  }
  expect(screen.getByRole('button', { name: 'Login' })).toBeEnabled();
  fireEvent.press(apple);
  fireEvent.press(apple);
  expect(requestAppleToken).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('button', { name: 'Login' })).toBeDisabled();

  await act(async () => closeSheet('cancelled'));
  expect(screen.getByRole('button', { name: 'Login' })).toBeEnabled();
  expect(screen.queryByText('Error')).toBeNull();
});

test('Apple without a token is told as a failure', async () => {
  jest.mocked(requestAppleToken).mockResolvedValue(null);
  fireEvent.press(await openLogin());
  expect(await screen.findByText('Apple sign-in failed. Please retry.')).toBeTruthy();
});
