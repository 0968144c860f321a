import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';

import {
  fetchComplianceInfo,
  fetchLegalDocuments,
  fetchUserGuide,
  getRealnameStatus,
  pickLocalizedDoc,
  submitRealname,
} from './client';

let sandbox: ReturnType<typeof createSandbox>;

beforeEach(() => {
  sandbox = createSandbox();
  global.fetch = jest.fn(phoneFetch(sandbox, '13900000009'));
});

test('who runs the service is asked once in five minutes, and again after a failure', async () => {
  sandbox.fault({ path: '/api/system/compliance-info', status: 500, times: 1 });
  expect(await fetchComplianceInfo()).toMatchObject({ entity_name: '', icp_filing_no: '' });

  const [info, sameInfo] = await Promise.all([fetchComplianceInfo(), fetchComplianceInfo()]);
  expect(info.entity_name).not.toBe('');
  expect(sameInfo).toBe(info);
  await fetchComplianceInfo();
  expect(global.fetch).toHaveBeenCalledTimes(2);

  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 300_000);
  await fetchComplianceInfo();
  expect(global.fetch).toHaveBeenCalledTimes(3);
  now.mockRestore();
});

test.each([
  [
    { verified: 1, masked_name: '', is_minor: 'no' },
    { verified: true, masked_name: null, is_minor: null },
  ],
  [
    { overseas_exempt: true, youth_locked: true },
    { verified: true, youth_locked: false },
  ],
  [{}, { verified: false, youth_locked: false, can_reverify: false }],
])('the server tells a status as %j', async (answer, status) => {
  sandbox.fault({ path: '/api/auth/realname', body: answer });
  expect(await getRealnameStatus()).toMatchObject(status);
});

describe('proving who one is', () => {
  const proof = { name: ' 李小明 ', idNumber: '11010119900307123x ', consent: true };

  test('gives the status that follows from it, also where an earlier try had succeeded', async () => {
    expect(await submitRealname(proof)).toMatchObject({
      verified: true,
      masked_name: '李**',
      is_minor: false,
    });
    expect(await submitRealname(proof)).toMatchObject({ verified: true });
  });

  test('counts as failed until the server has verified it', async () => {
    sandbox.fault({ path: '/api/auth/realname', method: 'POST', status: 409, body: { detail: 'Wait' } });
    await expect(submitRealname(proof)).rejects.toMatchObject({ reason: 'Wait' });
    sandbox.fault({ path: '/api/auth/realname', method: 'GET', status: 500 });
    await expect(submitRealname(proof)).rejects.toMatchObject({ reason: 'Wait' });
  });
});

test('a document shows in the other language where it has no words in this one', async () => {
  const body = {
    terms: { title: '协议', content: '请阅读', updated_at: '2026-03-01T08:00:00Z' },
    terms_en: { title: 'Terms', content: '<p> </p>' },
    privacy: { content: '' },
    privacy_en: { content: 'We collect little' },
    minor: { content: '须知' },
  };
  sandbox.fault({ path: '/api/system/legal-documents', body });
  const documents = await fetchLegalDocuments();

  expect(pickLocalizedDoc(documents, 'terms', 'en')).toMatchObject({
    title: '协议',
    updated_at: '2026-03-01',
  });
  expect(pickLocalizedDoc(documents, 'privacy', 'zh').content).toBe('We collect little');
  expect(pickLocalizedDoc(documents, 'minor', 'en').content).toBe('须知');
  expect(pickLocalizedDoc({}, 'terms', 'en')).toEqual({ title: '', content: '', updated_at: '' });
});

test('a missing guide is empty, any other refusal an error', async () => {
  sandbox.fault({ path: '/api/system/user-guide', status: 404, times: 1 });
  expect((await fetchUserGuide()).content).toBe('');
  sandbox.fault({ path: '/api/system/user-guide', status: 403, times: 1 });
  await expect(fetchUserGuide()).rejects.toMatchObject({ status: 403 });
});
