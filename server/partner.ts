/*
 * Serves two programmes, agent and dist, whose members collect commissions and ask for them to be
 * paid out. Wallets, distributors and recruited teachers live in memory; people come from the
 * shared world, where recruiting a teacher changes the role. Balances are not stored but worked
 * out from the rows of a wallet, so a handler changes rows and the sums follow. Both programmes
 * share their routes for earnings, withdrawals and the Alipay account, behind a check of
 * membership; recruiting has routes of its own. The me routes must be registered before that
 * check.
 */
import { z } from 'zod';

import { createCodes } from './codes';
import type { Person } from './people';
import { readBody, Refusal, type App, type Call } from './requests';
import type { World } from './world';

interface Wallet {
  alipay: { account: string; name: string } | null;
  earnings: {
    /**
     * Names the order: the same id in the agent's and the distributor's wallet links the two
     * shares.
     */
    id: string;
    settled_at: string;
    status: string;
    buyer_label: string;
    base_cents: number;
    commission_cents: number;
  }[];
  /**
   * Newest first. Rows are added and change their status, but are not taken out.
   */
  withdrawals: {
    id: string;
    status: string;
    amount_cents: number;
    created_at: string;
    paid_at: string | null;
    reject_reason: string;
  }[];
}

interface Distributor {
  user_id: number;
  agent: number | null;
  rate_bp_override: number | null;
  bound_at: string;
}

const limits = { min_withdraw_cents: 1000, max_withdraw_cents: 500_000 };
/**
 * The highest rate an agent may give: 3000 passes, 3001 is refused.
 */
const quota = 3000;
const recruit = z.object({ phone: z.string(), code: z.string(), note: z.string().optional() });

/** The two programmes by which people earn from those they bring. */
export function addPartner(app: App, world: World) {
  const wallets = new Map([
    ['agent/1003', sampleWallet(3980)],
    ['dist/1004', sampleWallet(1990)],
  ]);
  const distributors: Distributor[] = [
    { user_id: 1004, agent: 1003, rate_bp_override: null, bound_at: daysAgo(60) },
  ];
  const recruited: { by: number; user_id: number; bound_at: number }[] = [];
  const codes = { agent: createCodes(), dist: createCodes() };

  const isAgent = ({ role }: Person) => role === 'agent';
  // Holds for a row without an agent too, so someone let go can still reach earnings and
  // withdrawals.
  const isDistributor = ({ user_id }: Person) => distributors.some((row) => row.user_id === user_id);

  function walletOf({ user_id }: Pick<Person, 'user_id'>, programme: string): Wallet {
    const key = `${programme}/${user_id}`;
    const wallet = wallets.get(key) ?? { alipay: null, earnings: [], withdrawals: [] };
    // An empty wallet is stored too, or an account bound to it would be lost with the request.
    wallets.set(key, wallet);
    return wallet;
  }

  // Available is what was earned, less what is asked for and less what is paid out; failed,
  // rejected and canceled requests take nothing. The sample agent has 23 settled earnings of 3980,
  // which make 91540. The requests approved and paying freeze 2050, the paid ones come to 32150,
  // and so 57340 is left.
  function balance({ alipay, earnings, withdrawals }: Wallet) {
    const total_earned_cents = sumOf(settled(earnings), 'commission_cents');
    const asked = (...among: string[]) =>
      sumOf(
        withdrawals.filter(({ status }) => among.includes(status)),
        'amount_cents',
      );
    const frozen_cents = asked('pending', 'approved', 'paying');
    return {
      ...limits,
      alipay_bound: alipay !== null,
      available_cents: total_earned_cents - frozen_cents - asked('paid'),
      frozen_cents,
      total_earned_cents,
    };
  }

  const mine = (c: Call) => distributors.filter(({ agent }) => agent === c.var.person.user_id);

  app.get('/api/agent/me', (c) => {
    // Answers outsiders too, with a flag instead of a 403.
    if (!isAgent(c.var.person)) return c.json({ is_agent: false, enabled: true });
    const wallet = walletOf(c.var.person, 'agent');
    return c.json({
      is_agent: true,
      enabled: true,
      ...balance(wallet),
      distributor_count: mine(c).length,
      agent_rate_bp: quota,
      global_rate_bp: 1000,
      gmv_cents: sumOf(settled(wallet.earnings), 'base_cents'),
    });
  });

  app.get('/api/dist/me', (c) => {
    const flags = { is_agent: isAgent(c.var.person), is_distributor: isDistributor(c.var.person) };
    if (!flags.is_distributor) return c.json(flags);
    return c.json({ ...flags, can_add_teacher: true, ...balance(walletOf(c.var.person, 'dist')) });
  });

  const programmes = [
    { programme: 'agent', belongs: isAgent, closed: ['For invited agents only', '仅限受邀代理商使用'] },
    {
      programme: 'dist',
      belongs: isDistributor,
      closed: ['Invited distributors only', '仅限受邀分销员使用'],
    },
  ] as const;
  // Makes the same routes twice, one set per programme. The check is registered first in each set,
  // because handlers run in the order in which they were added.
  for (const { programme, belongs, closed } of programmes) {
    const start = `/api/${programme}`;

    // Whatever comes after the account itself is for members only.
    app.use(`${start}/*`, async (c, next) => {
      if (!belongs(c.var.person)) throw new Refusal(403, closed, { code: 'no_qualification' });
      await next();
    });

    app.get(`${start}/earnings`, (c) => {
      const { earnings } = walletOf(c.var.person, programme);
      return c.json({ total: earnings.length, items: pageOf(c, earnings) });
    });

    app.get(`${start}/withdrawals`, (c) =>
      c.json({ items: pageOf(c, walletOf(c.var.person, programme).withdrawals) }),
    );

    app.post(`${start}/withdrawals`, async (c) => {
      const { amount_cents } = await readBody(c, z.object({ amount_cents: z.int() }));
      const wallet = walletOf(c.var.person, programme);
      if (!wallet.alipay) throw new Refusal(400, ['Bind an Alipay account first', '请先绑定支付宝账号']);
      if (amount_cents < limits.min_withdraw_cents || amount_cents > limits.max_withdraw_cents) {
        throw new Refusal(400, ['The amount is outside the limits', '金额超出单笔限额']);
      }
      // Works on the balance before this request. With 11570 available, asking for 5000 leaves
      // 6570, since the new row counts as frozen at once. Nothing is awaited between this test and
      // the new row, so two requests can't spend the same money.
      if (amount_cents > balance(wallet).available_cents)
        throw new Refusal(400, ['Not enough balance', '可提现余额不足']);
      // Since rows stay, their number gives an id that is still free: w25 after the 24 samples.
      wallet.withdrawals.unshift({
        id: `w${wallet.withdrawals.length + 1}`,
        status: 'pending',
        amount_cents,
        created_at: new Date().toISOString(),
        paid_at: null,
        reject_reason: '',
      });
      return c.json({ ok: true });
    });

    app.post(`${start}/withdrawals/:id/cancel`, (c) => {
      const { withdrawals } = walletOf(c.var.person, programme);
      const entry = withdrawals.find(({ id }) => id === c.req.param('id'));
      // An unknown id ends here as well, because the optional chaining gives undefined.
      if (entry?.status !== 'pending') {
        throw new Refusal(409, ['This request can no longer be cancelled', '该申请已无法取消']);
      }
      // Gives the money back by itself, as a canceled row is no longer part of the frozen sum.
      entry.status = 'canceled';
      return c.json({ ok: true });
    });

    app.put(`${start}/alipay`, async (c) => {
      const text = z.string().trim().min(1);
      // Replaces both fields together. The wallet is looked up before the body is read, and it is
      // the stored object, so the account is still there for later requests.
      walletOf(c.var.person, programme).alipay = await readBody(c, z.object({ account: text, name: text }));
      return c.json({ ok: true });
    });
  }

  app.get('/api/agent/distributors', (c) =>
    c.json({ items: mine(c).map((row) => distributorCard(row, walletOf(c.var.person, 'agent'))) }),
  );

  /** An order pays both, the distributor and their agent. */
  function distributorCard({ user_id, rate_bp_override, bound_at }: Distributor, { earnings }: Wallet) {
    const person = world.people.find((known) => known.user_id === user_id);
    const orders = settled(walletOf({ user_id }, 'dist').earnings);
    // Counts the agent's share just for orders that are settled in both wallets. In the samples e4
    // is clawed in both, so 23 orders remain and the agent earned 91540.
    const paid = settled(earnings).filter(({ id }) => orders.some((order) => order.id === id));
    return {
      ...cardOf(person),
      status: 'active',
      rate_bp_override,
      buyers_count: new Set(orders.map(({ buyer_label }) => buyer_label)).size,
      gmv_cents: sumOf(orders, 'base_cents'),
      agent_earned_cents: sumOf(paid, 'commission_cents'),
      bound_at,
    };
  }

  function findDistributor(c: Call): Distributor {
    // Searches the caller's own distributors, so one agent can't reach another's. The id in the
    // path is a string, hence the conversion.
    const found = mine(c).find(({ user_id }) => String(user_id) === c.req.param('id'));
    const text = ['This distributor no longer belongs to you', '该分销商已不属于您'] as const;
    if (!found) throw new Refusal(404, text, { code: 'not_found' });
    return found;
  }

  app.put('/api/agent/distributors/:id/rate', async (c) => {
    const { rate_bp } = await readBody(c, z.object({ rate_bp: z.int().min(0) }));
    if (rate_bp > quota) {
      throw new Refusal(400, ['More than your quota', '比例不能超过您的额度'], { code: 'rate_over_quota' });
    }
    findDistributor(c).rate_bp_override = rate_bp;
    return c.json({ ok: true });
  });

  app.delete('/api/agent/distributors/:id', (c) => {
    // The row and the wallet stay. The person is a distributor still, and since the row has no
    // agent, an agent can recruit them again, which adds a new row.
    findDistributor(c).agent = null;
    return c.json({ ok: true });
  });

  app.post('/api/agent/distributors/send-code', async (c) =>
    c.json(codes.agent.send((await readBody(c, recruit.pick({ phone: true }))).phone)),
  );

  app.post('/api/agent/distributors', async (c) => {
    const { phone, code } = await readBody(c, recruit);
    const person = findRegistered(phone);
    const { user_id } = person;
    if (isAgent(person)) {
      throw new Refusal(409, ['This user is an agent', '该用户已是代理商'], { code: 'already_agent' });
    }
    if (distributors.some((row) => row.user_id === user_id && row.agent !== null)) {
      throw new Refusal(409, ['A distributor already', '该用户已是分销员'], { code: 'already_distributor' });
    }
    // Comes after the tests, so a refused recruit doesn't get as far as the code.
    codes.agent.use(phone, code);
    const bound_at = new Date().toISOString();
    distributors.push({ user_id, agent: c.var.person.user_id, rate_bp_override: null, bound_at });
    return c.json({ user_id: String(user_id), phone });
  });

  app.get('/api/dist/teachers', (c) =>
    c.json({
      items: recruited
        .filter(({ by }) => by === c.var.person.user_id)
        .map(({ user_id, bound_at }) => ({
          ...cardOf(world.people.find((known) => known.user_id === user_id)),
          students_count: world.school.pupils.filter(({ teachers }) => teachers.includes(user_id)).length,
          attributed_students: 0,
          bound_at,
          revoked: false,
          revoked_at: null,
        })),
    }),
  );

  app.post('/api/dist/teachers/send-code', async (c) =>
    c.json(codes.dist.send((await readBody(c, recruit.pick({ phone: true }))).phone)),
  );

  app.post('/api/dist/teachers', async (c) => {
    const { phone, code } = await readBody(c, recruit);
    const person = findRegistered(phone);
    if (person.user_id === c.var.person.user_id) {
      throw new Refusal(400, ["You can't recruit yourself", '不能招募自己'], { code: 'self_recruit' });
    }
    if (person.role === 'teacher') {
      throw new Refusal(409, ['A teacher already', '该用户已是教师'], { code: 'already_teacher' });
    }
    codes.dist.use(phone, code);
    // Changes the person in the shared world, not a copy, so the new role counts wherever people
    // are read from there.
    person.role = 'teacher';
    recruited.push({ by: c.var.person.user_id, user_id: person.user_id, bound_at: Date.now() / 1000 });
    return c.json({ user_id: person.user_id, phone, display_name: person.display_name });
  });

  function findRegistered(phone: string): Person {
    const found = world.people.find(({ username }) => username === phone);
    const text = ['This number is not registered yet', '该手机号尚未注册'] as const;
    if (!found) throw new Refusal(404, text, { code: 'not_registered' });
    return found;
  }

  app.get('/api/dist/poster', (c) => c.json({ url: new URL('/api/posters/invitation.svg', c.req.url).href }));
}

/** Pictures by which distributors invite others. Whoever has the address may see one. */
export function addPosters(app: App) {
  app.get('/api/posters/invitation.svg', (c) => {
    c.header('Content-Type', 'image/svg+xml');
    return c.body(poster);
  });
}

/**
 * The path draws on an 8 by 8 grid of squares of 10 units, and fills those whose cell number
 * leaves 0 or 3 when divided by 5. Cell 13 is in row 1, column 5, counted from 0, so its square
 * starts at 145, 310.
 */
const poster = `<svg xmlns="http://www.w3.org/2000/svg" width="1080" height="1920" viewBox="0 0 270 480" font-family="sans-serif" text-anchor="middle" fill="#fff">
<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#4a7de0"/><stop offset="1" stop-color="#7a5af8"/></linearGradient></defs>
<rect width="270" height="480" fill="url(#sky)"/>
<circle cx="135" cy="120" r="52" fill="#fff" opacity=".18"/><text x="135" y="136" font-size="46">🦉</text>
<text x="135" y="220" font-size="30" font-weight="bold">岚途</text>
<text x="135" y="250" font-size="13">每天陪你学的 AI 导师</text>
<rect x="85" y="290" width="100" height="100" rx="10" fill="#fff"/>
<path fill="#374151" d="${Array.from({ length: 64 }, (_, cell) => ((cell * 37) % 5 < 2 ? `M${95 + (cell % 8) * 10} ${300 + Math.floor(cell / 8) * 10}h10v10h-10z` : '')).join('')}"/>
<text x="135" y="415" font-size="11">扫码加入</text>
</svg>`;

/**
 * Gives empty texts for a missing person. Of a number, the four digits after the first three are
 * hidden: 13800001234 becomes 138****1234.
 */
const cardOf = (person?: Person) => ({
  user_id: String(person?.user_id ?? ''),
  display_name: person?.display_name ?? '',
  phone_masked: person?.username.replace(/^(\d{3})\d{4}/, '$1****') ?? '',
});

const pageOf = <Item>(c: Call, items: Item[]) => {
  // Without a query the first 20 rows come back; an offset past the end gives an empty page.
  const offset = Number(c.req.query('offset') ?? 0);
  return items.slice(offset, offset + Number(c.req.query('limit') ?? 20));
};

const settled = (earnings: Wallet['earnings']) => earnings.filter(({ status }) => status === 'settled');

const sumOf = <Field extends string>(rows: Record<Field, number>[], field: Field) =>
  rows.reduce((sum, row) => sum + row[field], 0);

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString();

/**
 * Makes 24 earnings, of which e4 is clawed and so not counted, and 24 withdrawals: the first six
 * have a different status each, the other 18 are paid. Amounts go up by 50, from 1000 to 2150.
 */
const sampleWallet = (commission_cents: number): Wallet => ({
  alipay: null,
  earnings: Array.from({ length: 24 }, (_, index) => ({
    id: `e${index + 1}`,
    settled_at: daysAgo(index + 1),
    status: index === 3 ? 'clawed' : 'settled',
    buyer_label: `138****${1000 + index * 37}`,
    base_cents: 19_900,
    commission_cents,
  })),
  withdrawals: [
    ...(['approved', 'paying', 'paid', 'failed', 'rejected', 'canceled'] as const),
    ...Array.from({ length: 18 }, () => 'paid' as const),
  ].map((status, index) => {
    const created_at = daysAgo(index + 2);
    return {
      id: `w${index + 1}`,
      status,
      amount_cents: 1000 + index * 50,
      created_at,
      paid_at: status === 'paid' ? created_at : null,
      reject_reason: status === 'rejected' ? '收款人姓名与实名信息不一致' : '',
    };
  }),
});
