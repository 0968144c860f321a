import { createSandbox } from '../../../server/sandbox';
import { fetchComplianceInfo } from './client';

test('who runs the service is asked once in five minutes, and again after a failure', async () => {
  const sandbox = createSandbox();
  const server = jest.fn(async (input: RequestInfo | URL) => sandbox.fetch(new Request(input)));
  global.fetch = server;

  sandbox.fault({ path: '/api/system/compliance-info', status: 500, times: 1 });
  expect(await fetchComplianceInfo()).toMatchObject({ entity_name: '', icp_filing_no: '' });

  const [info, sameInfo] = await Promise.all([fetchComplianceInfo(), fetchComplianceInfo()]);
  expect(info.entity_name).not.toBe('');
  expect(sameInfo).toBe(info);
  await fetchComplianceInfo();
  expect(server).toHaveBeenCalledTimes(2);

  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 300_000);
  await fetchComplianceInfo();
  expect(server).toHaveBeenCalledTimes(3);
});
