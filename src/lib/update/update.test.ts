import { renderHook, waitFor } from '@testing-library/react-native';
import { act } from 'react';

import { openDialogs } from '@/lib/dialog';
import { installer } from '@/platform/installer';

import { phoneFetch } from '../../../server/phone';
import { createSandbox, type Sandbox } from '../../../server/sandbox';
import { compareVersions } from './compareVersions';
import { checkForUpdates, useVersionCheck } from './update';

jest.mock('@/platform/app', () => ({ appVersion: '1.0.0' }));
jest.mock('@/platform/installer', () => ({ installer: { download: jest.fn(), install: jest.fn() } }));

const offer = { version: '2.0/../x', download_url: 'https://example.com/app.apk' };
const { download, install } = jest.mocked(installer)!;
let sandbox: Sandbox;

beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox);
  openDialogs.set([]);
  download.mockReset().mockResolvedValue('/data/update.apk');
  install.mockReset();
  jest.spyOn(console, 'error').mockImplementation();
});

const answer = (body: unknown, status = 200) =>
  sandbox.fault({ path: '/api/system/app-version', status, body });

async function openHost() {
  const host = renderHook(useVersionCheck);
  await waitFor(() => expect(host.result.current.checking).toBe(false));
  return host.result;
}

test.each([
  ['1.2', '1.2.0', 0],
  ['1.10', '1.9', 1],
  ['1.2.1-beta', '1.2.0', 0],
  ['1.9.9', '2', -1],
  ['', '0.0.0', 0],
])('%j against %j gives %i', (first, second, result) => {
  expect(compareVersions(first, second)).toBe(result);
});

test('only a newer version is offered, and a check that fails says so without a word to the person', async () => {
  expect(await checkForUpdates()).toBe('none');
  answer('no JSON');
  expect(await checkForUpdates()).toBe('unknown');
  expect((await openHost()).current.updateInfo).toBeNull();

  sandbox.clearFaults();
  answer(offer);
  const host = await openHost();
  expect(host.current.updateInfo).toMatchObject({ version: offer.version, force_update: false });
  act(() => host.current.dismiss());
  expect(host.current.updateInfo).toBeNull();
  expect(openDialogs.get()).toEqual([]);
});

test("the package lands in the app's own folder and goes to the installer, once for two taps", async () => {
  answer(offer);
  const host = await openHost();
  await act(() => Promise.all([host.current.handleUpdate(), host.current.handleUpdate()]));
  expect(download).toHaveBeenCalledTimes(1);
  expect(download).toHaveBeenCalledWith(
    offer.download_url,
    'kestavia-update-v2.0_.._x.apk',
    expect.anything(),
  );
  expect(install).toHaveBeenCalledWith('/data/update.apk');
  expect(host.current).toMatchObject({ updateInfo: null, downloading: false });
});

const nativeError = (code: string, words = '') => Object.assign(new Error(`native words ${words}`), { code });
const fullPhone = nativeError('ERR_UNABLE_TO_DOWNLOAD', 'write failed: ENOSPC (No space left on device)');

test.each([
  ['a download that breaks off', download, nativeError('ERR_UNABLE_TO_DOWNLOAD'), 'Check your network'],
  ['a phone without room', download, fullPhone, 'no room'],
  ['a package that is not whole', install, nativeError('ERR_BROKEN_PACKAGE'), 'Check your network'],
  ['a package of someone else', install, nativeError('ERR_FOREIGN_PACKAGE'), 'not come from Kestavia'],
  ['an installer that does not open', install, nativeError('ERR_INSTALLER_NOT_OPENED'), 'uninstall'],
  ['a build without the module', install, new Error('ApkInstaller module not available'), 'not available'],
])('%s is told, and the offer stays', async (_, step, error, advice) => {
  answer(offer);
  const host = await openHost();
  step.mockRejectedValueOnce(error);
  await act(async () => void host.current.handleUpdate());

  const [told] = openDialogs.get();
  expect(told?.message).toContain(advice);
  expect(told?.message).not.toContain('native words');
  expect(told?.message?.includes('uninstall')).toBe(advice === 'uninstall');
  expect(host.current).toMatchObject({ downloading: false, downloadProgress: 0 });

  await act(() => host.current.handleUpdate());
  expect(host.current.updateInfo).toBeNull();
});

test('who signs out meanwhile is not asked to install anything', async () => {
  answer(offer);
  const host = await openHost();
  let arrive = (_: string) => {};
  download.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  const update = host.current.handleUpdate();
  await waitFor(() => expect(download).toHaveBeenCalled());
  act(() => host.current.dismiss());
  arrive('/data/update.apk');
  await update;
  expect(install).not.toHaveBeenCalled();
  expect(openDialogs.get()).toEqual([]);
});
