import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { getCameraPermissionsAsync, PermissionStatus } from 'expo-image-picker';

import { explainPermissionPurpose, type PermissionPurposeKind } from '@/lib/permission';

import { PermissionPurposeHost } from './PermissionPurposeHost';

jest.mock('expo-image-picker', () => ({
  ...jest.requireActual('expo-image-picker'),
  getCameraPermissionsAsync: jest.fn(async () => ({ granted: false })),
  getMediaLibraryPermissionsAsync: async () => ({ granted: false }),
}));

async function ask(kind: PermissionPurposeKind) {
  const answer = jest.fn();
  await act(async () => void explainPermissionPurpose(kind).then(answer));
  return answer;
}

const press = (button: string) => act(async () => void fireEvent.press(screen.getByText(button)));

test('a permission is explained before the system asks, and only if the person goes on', async () => {
  render(<PermissionPurposeHost />);
  const microphone = await ask('microphone');
  await press('Continue');
  expect(microphone).toHaveBeenCalledWith(true);

  const camera = await ask('camera');
  expect(screen.getByText('Camera permission')).toBeTruthy();
  const photos = await ask('photo_read');
  expect(camera).toHaveBeenCalledWith(false);
  expect(screen.getByText('Photo access')).toBeTruthy();
  await press('Cancel');
  expect(photos).toHaveBeenCalledWith(false);
});

test('nothing is explained that is allowed already, nor where no one can show it', async () => {
  const { unmount } = render(<PermissionPurposeHost />);
  const granted = {
    granted: true,
    canAskAgain: true,
    expires: 'never',
    status: PermissionStatus.GRANTED,
  } as const;
  jest.mocked(getCameraPermissionsAsync).mockResolvedValueOnce(granted);
  expect(await ask('camera')).toHaveBeenCalledWith(true);
  expect(await ask('photo_write_hw')).toHaveBeenCalledWith(true);

  const open = await ask('microphone');
  expect(open).not.toHaveBeenCalled();
  await act(async () => unmount());
  expect(open).toHaveBeenCalledWith(false);
  expect(await ask('microphone')).toHaveBeenCalledWith(true);
});
