/*
 * Checks which attachment limits hold when the server is slow, broken or contradictory, and how
 * files are split by them. Limits that the server has named are kept from then on, so the tests
 * that expect the usual ones have to come before that point.
 */
import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { fetchChatAttachmentLimits, splitByAttachmentLimits, toMb } from './limits';

const mb = 1024 * 1024;
const usual = { maxFileBytes: 20 * mb, maxTotalBytes: 25 * mb };

test('a server that takes its time holds no photo up', async () => {
  jest.useFakeTimers();
  // This promise never settles, so only the passing of time can bring the limits.
  global.fetch = () => new Promise(() => undefined);
  const limits = fetchChatAttachmentLimits();
  await jest.advanceTimersByTimeAsync(2000);
  expect(await limits).toEqual(usual);
  jest.useRealTimers();
});

test('the usual limits hold until the server has named sound ones, which are kept', async () => {
  const sandbox = createSandbox();
  global.fetch = phoneFetch(sandbox, '13800000001');
  // A failed status, a body that is no JSON, a total below the limit for one file, and a limit of
  // zero: none of them may replace the usual limits.
  const answers = [
    { status: 500 },
    { body: '<html>' },
    { body: { effective: { max_file_bytes: 20 * mb, max_total_bytes: 10 * mb } } },
    { body: { effective: { max_file_bytes: 0, max_total_bytes: 10 * mb } } },
  ];
  for (const answer of answers) {
    sandbox.fault({ path: '/api/settings/chat-attachments', times: 1, ...answer });
    expect(await fetchChatAttachmentLimits()).toEqual(usual);
  }

  // A number sent as text with a decimal part still counts, and the total may equal the limit for
  // one file.
  const effective = { max_file_bytes: `${10 * mb}.0`, max_total_bytes: 10 * mb };
  sandbox.fault({ path: '/api/settings/chat-attachments', times: 1, body: { effective } });
  const named = { maxFileBytes: 10 * mb, maxTotalBytes: 10 * mb };
  expect(await fetchChatAttachmentLimits()).toEqual(named);
  expect(await fetchChatAttachmentLimits()).toEqual(named);
});

// Sizes are in megabytes. In the first row 15 fits, 15 + 12 = 27 passes 25 and stays out, and 15 +
// 3 = 18 fits again. In the second, 20 + 5 = 25 shows that reaching both limits exactly is
// allowed.
test.each([
  ['a later file may still fit', [15, 12, 3], 0, { accepted: [15, 3], overFile: [], overTotal: [12] }],
  ['a file too large counts nothing', [30, 20, 5], 0, { accepted: [20, 5], overFile: [30], overTotal: [] }],
  ['what is held counts', [10], 20, { accepted: [], overFile: [], overTotal: [10] }],
  ['an unknown size fits', [undefined, NaN], 25, { accepted: [undefined, NaN], overFile: [], overTotal: [] }],
])('%s', (_, sizes, held, expected) => {
  // The `&&` hands `undefined` on as it is, and `mb` keeps the original figure for the comparison.
  const files = sizes.map((size) => ({ size: size && size * mb, mb: size }));
  const split = splitByAttachmentLimits(files, held * mb, usual);
  const inMb = (part: keyof typeof split) => split[part].map((file) => file.mb);
  expect({ accepted: inMb('accepted'), overFile: inMb('overFile'), overTotal: inMb('overTotal') }).toEqual(
    expected,
  );
});

test('messages name whole megabytes, one at least', () => {
  expect([20 * mb, 100, 1.5 * mb].map(toMb)).toEqual([20, 1, 2]);
});
