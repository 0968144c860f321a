import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import * as partner from './client';
import { isWithin, rateText, toCents, yuan } from './money';

const sandbox = createSandbox();
const signIn = (username: string) => {
  global.fetch = phoneFetch(sandbox, username);
};

test('each person is told the programmes they belong to', async () => {
  const flags = async (username: string) => {
    signIn(username);
    const { is_agent, is_distributor } = await partner.fetchMe();
    return { is_agent, is_distributor };
  };
  expect(await flags('13800000001')).toEqual({ is_agent: false, is_distributor: false });
  expect(await flags('13800000003')).toEqual({ is_agent: true, is_distributor: false });
  expect(await flags('13800000004')).toEqual({ is_agent: false, is_distributor: true });
  await expect(partner.fetchEarnings('agent')).rejects.toMatchObject({ code: 'no_qualification' });
});

test.each([
  ['agent', '13800000003', partner.fetchAgentMe],
  ['dist', '13800000004', partner.fetchMe],
] as const)(
  'money of the programme "%s" is earned, asked for and kept',
  async (programme, username, fetchAccount) => {
    signIn(username);
    const page = await partner.fetchEarnings(programme, 20);
    expect([page.total, page.items.length]).toEqual([24, 4]);

    const before = await fetchAccount();
    await expect(partner.applyWithdraw(programme, 5000)).rejects.toMatchObject({ status: 400 });
    await partner.bindAlipay(programme, 'hao@example.com', '陈浩');
    await partner.applyWithdraw(programme, 5000);
    expect(await fetchAccount()).toMatchObject({
      available_cents: before.available_cents - 5000,
      frozen_cents: before.frozen_cents + 5000,
    });

    const [request] = (await partner.fetchWithdrawals(programme)).items;
    expect(request).toMatchObject({ status: 'pending', amount_cents: 5000, paid_at: '' });
    await partner.cancelWithdraw(programme, request?.id ?? '');
    expect(await fetchAccount()).toEqual({ ...before, alipay_bound: true });
  },
);

test('an agent wins a distributor, sets the share and parts again', async () => {
  signIn('13800000003');
  const recruit = { phone: '13800000001', code: '246810' };
  expect(await partner.sendAgentDistributorCode(recruit.phone)).toBe(60);
  const { user_id } = await partner.addAgentDistributor(recruit);
  await partner.setAgentDistributorRate(user_id, 1250);
  await expect(partner.setAgentDistributorRate(user_id, 3001)).rejects.toMatchObject({
    code: 'rate_over_quota',
  });
  const rows = await partner.listAgentDistributors();
  expect(rows.map((row) => [row.phone_masked, row.rate_bp_override])).toEqual([
    ['138****0004', null],
    ['138****0001', 1250],
  ]);
  await partner.unbindAgentDistributor(user_id);
  expect((await partner.fetchAgentMe()).distributor_count).toBe(1);
});

test('a distributor wins a teacher, and has a poster to show', async () => {
  signIn('13800000004');
  const phone = '13800000005';
  await partner.sendTeacherClaimCode(phone);
  await partner.recruitTeacher({ phone, code: '246810', note: '' });
  expect(await partner.listRecruitedTeachers()).toMatchObject([{ user_id: '1005', revoked: false }]);
  expect(await partner.fetchPoster()).toMatch(/^http.*\.svg$/);
});

test('less than a cent is never withdrawn, also where nothing is the least', () => {
  const limits = { min_withdraw_cents: 0, max_withdraw_cents: 500, available_cents: 300 };
  expect([0, 1, 300, 301].map((cents) => isWithin(cents, limits))).toEqual([false, true, true, false]);
});

test.each([
  [' 12.5 ', 1250],
  ['1 234', 123_400],
  ['1.005', 100],
  ['12.345', 1235],
  ['.5', 50],
  ['1e2', 10_000],
  ['1,234', null],
  ['1，5', null],
  ['0', null],
  ['-5', null],
  ['', null],
  ['0x10', null],
  ['1e400', null],
])('the typed amount "%s" is %s cents', (text, cents) => expect(toCents(text)).toBe(cents));

test('amounts and rates as people read them', () => {
  expect([0, 5, 123_456, -250].map(yuan)).toEqual(['0.00', '0.05', '1234.56', '-2.50']);
  expect([0, 1, 1000, 1250, 3333].map(rateText)).toEqual(['0%', '0.01%', '10%', '12.5%', '33.33%']);
});
