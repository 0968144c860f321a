/*
 * Checks that the sound of a word is fetched once and kept, but asked for anew after a failure or
 * once the sounds are forgotten.
 */
import { preloadClip } from '@/platform/player';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { forgetWordSounds, prepareWordSound } from './wordSound';

jest.mock('@/platform/player', () => ({
  preloadClip: jest.fn(async () => undefined),
  // It has to return a promise, since forgetWordSounds calls catch on the result.
  forgetPreloadedClips: async () => undefined,
}));

const sandbox = createSandbox();
const server = jest.fn(phoneFetch(sandbox, '13800000006'));
global.fetch = server;

test('a word that has appeared needs no network to be heard, until its visit is over', async () => {
  sandbox.fault({ path: '/api/english/word-audio', body: { status: 'pending', url: '' }, times: 1 });
  await expect(prepareWordSound('menu', 'us')).rejects.toThrow('no us sound');

  const address = await prepareWordSound('menu', 'us');
  expect(address).toMatch(/^https?:.*\/us\/menu.wav$/);
  expect(preloadClip).toHaveBeenCalledWith(address);
  expect(await prepareWordSound('menu', 'us')).toBe(address);
  // Three calls made two requests: the pending one, whose promise was dropped, and the one that
  // the third call shared.
  expect(server).toHaveBeenCalledTimes(2);

  forgetWordSounds();
  await prepareWordSound('menu', 'us');
  expect(server).toHaveBeenCalledTimes(3);
});
