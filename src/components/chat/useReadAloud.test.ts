import { act, renderHook } from '@testing-library/react-native';

import { openDialogs } from '@/lib/dialog';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { useReadAloud } from './useReadAloud';

jest.mock('@/platform/player', () => ({
  readySpeaker: async () => undefined,
  startClip: () => ({ started: Promise.resolve(), stop: () => undefined }),
}));

test('the mark goes to the next answer at once, and out where its speech can not be had', async () => {
  const sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
  const { result } = renderHook(useReadAloud);
  await act(() => result.current.speak(1, 'First'));
  sandbox.fault({ path: '/api/voice/tts', status: 500 });
  let reading = Promise.resolve();
  act(() => void (reading = result.current.speak(2, 'Second')));
  expect(result.current.spokenId).toBe(2);
  await act(() => reading);
  expect(result.current.spokenId).toBeNull();
  expect(openDialogs.get()).toMatchObject([{ title: 'Play voice' }]);
});
