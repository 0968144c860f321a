import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';

import { sendFeedback, sendReport } from './client';

const report = {
  category: 'fraud',
  target_type: 'content',
  target_ref: ' ',
  description: ' It asks for money ',
  contact: '',
  evidence: ['aGk='],
};

let sandbox: ReturnType<typeof createSandbox>;

beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = jest.fn(phoneFetch(sandbox));
});

test('a report tells nothing of the device, and needs no session', async () => {
  expect(await sendReport(report)).toEqual({ reportId: 'rpt_0001', slaDays: 7 });
  expect(sandbox.world.reports).toMatchObject([
    {
      target_ref: null,
      description: 'It asks for money',
      contact: null,
      evidence: ['aGk='],
      user_id: undefined,
    },
  ]);
  expect(jest.mocked(global.fetch).mock.lastCall?.[1]?.headers).toEqual({
    'Content-Type': 'application/json',
  });
});

test.each([
  ['{"report_id":17,"sla_days":"3"}', { reportId: '17', slaDays: 3 }],
  ['{"sla_days":0}', { reportId: '', slaDays: 7 }],
  ['thank you', { reportId: '', slaDays: 7 }],
])('a report that is answered with %s was received', async (body, receipt) => {
  sandbox.fault({ path: '/api/reports', status: 200, body });
  expect(await sendReport(report)).toEqual(receipt);
});

test('a refusal gives its reason, and a lost way the status 0', async () => {
  sandbox.fault({
    path: '/api/reports',
    status: 401,
    body: { detail: [{ msg: 'Sign in again' }] },
    times: 1,
  });
  await expect(sendReport(report)).rejects.toMatchObject({ status: 401, reason: 'Sign in again' });
  sandbox.fault({ path: '/api/reports', drop: true });
  await expect(sendReport(report)).rejects.toMatchObject({ status: 0 });
});

test('feedback goes out trimmed, and with null for what is not known', async () => {
  global.fetch = phoneFetch(sandbox, '13800000001');
  await sendFeedback({ category: 'bug', content: ' It stops ', contact: ' ' });
  expect(sandbox.world.feedback).toMatchObject([
    { content: 'It stops', contact: null, platform: 'mobile', app_version: null },
  ]);
});
