import { act, fireEvent, render, screen } from '@testing-library/react-native';

// Compiled before the tests begin to wait for it.
import './UpdateCard';
import { UpdateDialog } from './UpdateDialog';
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';

jest.mock('@/platform/installer', () => ({ installer: {} }));

const offer = { version: '2.0.0', release_notes: 'Faster.', download_url: 'https://example.com/app.apk' };

test.each([
  ['can wait', offer, true],
  ['is forced', { ...offer, force_update: true }, false],
  ['is forced but nowhere to be had', { ...offer, force_update: true, download_url: '' }, true],
])('an update that %s', async (_, body, canWait) => {
  const sandbox = createSandbox();
  sandbox.fault({ path: '/api/system/app-version', status: 200, body });
  global.fetch = phoneFetch(sandbox);
  render(<UpdateDialog />);
  expect(await screen.findByText('v2.0.0')).toBeOnTheScreen();
  expect(screen.getByText('Faster.')).toBeOnTheScreen();

  const later = screen.queryByRole('button', { name: 'Maybe later' });
  expect(later !== null).toBe(canWait);
  if (!later) return;
  await act(async () => void fireEvent.press(later));
  expect(screen.toJSON()).toBeNull();
});
