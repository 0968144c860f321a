/*
 * Checks what `transcribeAudio` makes of the server's answers, and what it sends. Only `postFile`
 * and `fileSize` are mocked, so the upload code between them and the client runs as it is.
 */
import { postFile } from '@/platform/upload';

import { transcribeAudio } from './client';

// No file lies behind the addresses used here, so a size has to be given for them.
jest.mock('@/platform/upload', () => ({ fileSize: async () => 9, postFile: jest.fn() }));

test('the words in a recording come back trimmed, and its name and type go along', async () => {
  // A new `Response` for each call, because a body can be read only once.
  jest.mocked(postFile).mockImplementation(async () => new Response('{"text":" Hello "}'));
  expect(await transcribeAudio('file:///a.m4a')).toBe('Hello');
  await transcribeAudio('blob:1', { name: 'recording.webm', type: 'audio/webm' });
  expect(jest.mocked(postFile).mock.calls.map(([, file]) => file)).toMatchObject([
    { uri: 'file:///a.m4a', name: 'recording.m4a', type: 'audio/mp4', fieldName: 'file' },
    { uri: 'blob:1', name: 'recording.webm', type: 'audio/webm' },
  ]);
});

// Only a 400 is judged by its body. Status 0 means that no answer came: the mock throws instead.
test.each([
  [200, '{"text":"  "}', 'empty', 'empty'],
  [200, '{"text":5}', 'empty', 'empty'],
  [200, 'Hello', 'provider', 'STT returned non-JSON'],
  [400, '{"detail":"Empty audio"}', 'empty', 'STT failed (400)'],
  [400, 'No voice model', 'config', 'STT failed (400)'],
  [401, '', 'provider', 'STT failed (401)'],
  [503, '', 'provider', 'STT failed (503)'],
  [0, '', 'provider', 'STT failed (0)'],
])('the answer %i "%s" fails with the code "%s"', async (status, body, code, message) => {
  jest.mocked(postFile).mockImplementation(async () => {
    if (status === 0) throw new Error('No network');
    return new Response(body, { status });
  });
  await expect(transcribeAudio('file:///a.m4a')).rejects.toMatchObject({ name: 'VoiceError', code, message });
});
