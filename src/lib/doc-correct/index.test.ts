import { readBase64, writeCacheFile } from '@/platform/files';

import { detectDocQuad, docCorrectAvailable, prepareDocUri, probeDocSize, warpDocImage, type Quad } from '.';
import { connectPage, receiveAnswer } from './page';

jest.mock('@/platform/files', () => ({
  readBase64: jest.fn(async (uri: string) => `content of ${uri}`),
  writeCacheFile: jest.fn(async (path: string) => `file:///cache/${path}`),
}));

const corners: Quad = [
  [1, 2],
  [30, 2],
  [30, 40],
  [1, 40],
];
const answer = (request: number, result: unknown) => receiveAnswer({ type: 'doc_answer', request, result });
const fail = (request: number) => receiveAnswer({ type: 'doc_answer', request, error: 'No room' });
const ask = jest.fn();
let disconnect = () => {};

beforeEach(() => {
  ask.mockReset();
  disconnect = connectPage({ ask });
});
afterEach(() => disconnect());

test('without its page, photos stay as they are', async () => {
  disconnect();
  expect(docCorrectAvailable()).toBe(false);
  expect(await detectDocQuad('file:///a.jpg')).toBeNull();
  expect(await probeDocSize('file:///a.jpg')).toBeNull();
  expect(await prepareDocUri('content://a')).toBe('content://a');
  await expect(warpDocImage('file:///a.jpg', corners)).rejects.toThrow('doc-correct module unavailable');
});

test('each question gets its own answer, in whatever order they come', async () => {
  ask.mockImplementation((request: number, task: string) =>
    setTimeout(
      () => answer(request, task === 'probeSize' ? [30, 40] : { points: corners }),
      task === 'probeSize' ? 9 : 1,
    ),
  );
  expect(await Promise.all([probeDocSize('file:///a.jpg'), detectDocQuad('file:///b.jpg')])).toEqual([
    { width: 30, height: 40 },
    { points: corners },
  ]);
  expect(ask.mock.calls).toContainEqual([expect.any(Number), 'detectQuad', ['content of file:///b.jpg']]);
});

test('a straightened photo becomes a file of its own', async () => {
  ask.mockImplementation((request: number) => answer(request, btoa('JPEG')));
  const first = await warpDocImage('file:///a.jpg', corners);
  expect(first).toMatch(/^file:.*\.jpg$/);
  expect(await warpDocImage('file:///a.jpg', corners)).not.toBe(first);
  expect(jest.mocked(writeCacheFile).mock.calls[0]?.[1]).toEqual(new Uint8Array([74, 80, 69, 71]));

  ask.mockImplementation((request: number) => answer(request, ''));
  await expect(warpDocImage('file:///a.jpg', corners)).rejects.toThrow('doc-correct warp returned nothing');
});

test('failures reach who asked: an error of the page, an unreadable file, a closed page, no answer in time', async () => {
  ask.mockImplementation(fail);
  await expect(warpDocImage('file:///a.jpg', corners)).rejects.toThrow('No room');
  expect(await detectDocQuad('file:///a.jpg')).toBeNull();
  jest.mocked(readBase64).mockRejectedValueOnce(new Error('Gone'));
  expect(await prepareDocUri('content://a')).toBe('content://a');

  ask.mockImplementation(() => disconnect());
  await expect(warpDocImage('file:///a.jpg', corners)).rejects.toThrow('closed');

  connectPage({ ask });
  jest.useFakeTimers();
  ask.mockImplementation(() => void Promise.resolve().then(() => jest.runAllTimers()));
  await expect(warpDocImage('file:///a.jpg', corners)).rejects.toThrow('does not answer');
  jest.useRealTimers();
});
