import { list, number, record, requestJson, segment, send, text } from '@/lib/http';

/** Agents and distributors have balances, ledgers and withdrawals of the same form, each under their own address. */
export type Programme = 'agent' | 'dist';

/** What both programmes tell of a member. */
export interface Account {
  alipay_bound: boolean;
  available_cents: number;
  frozen_cents: number;
  total_earned_cents: number;
  min_withdraw_cents: number;
  max_withdraw_cents: number;
}

export interface AgentAccount extends Account {
  is_agent: boolean;
  /** The agent programme is running. */
  enabled: boolean;
  distributor_count: number | null;
  /** The agent's quota in basis points, of which the distributors' shares are a part. */
  agent_rate_bp: number | null;
  /** The share of a distributor without one of their own. */
  global_rate_bp: number;
  /** What the buyers of the agent's whole chain paid. */
  gmv_cents: number;
}

export interface DistAccount extends Account {
  is_distributor: boolean;
  is_agent: boolean;
  can_add_teacher: boolean;
}

export interface AgentDistributorRow {
  user_id: string;
  display_name: string;
  phone_masked: string;
  /** Any other status than "active" means that nothing is earned at present. */
  status: string;
  /** Null for the default share. */
  rate_bp_override: number | null;
  buyers_count: number;
  gmv_cents: number;
  agent_earned_cents: number;
  bound_at: string;
}

export interface RecruitedTeacher {
  user_id: string;
  phone_masked: string;
  display_name: string;
  students_count: number;
  attributed_students: number;
  /** In seconds, or in milliseconds from 100,000,000,000 on. */
  bound_at: number;
  revoked: boolean;
  revoked_at: number | null;
}

/** A time or a date as the server has it: a text, or a number as in `RecruitedTeacher`. */
export type ServerTime = string | number;

export interface CommissionEntry {
  id: string;
  settled_at: ServerTime;
  /** "settled", or "clawed" once it was taken back. */
  status: string;
  buyer_label: string;
  base_cents: number;
  commission_cents: number;
}

export interface WithdrawalEntry {
  id: string;
  /** Only "pending" can be cancelled. */
  status: string;
  amount_cents: number;
  created_at: ServerTime;
  /** Empty until then. */
  paid_at: ServerTime;
  reject_reason: string;
}

/** Someone to be recruited, with the code that their phone received. */
export interface Recruit {
  phone: string;
  code: string;
  note?: string;
}

export async function fetchAgentMe(): Promise<AgentAccount> {
  const me = record(await requestJson('/api/agent/me'));
  return {
    ...toAccount(me),
    is_agent: Boolean(me.is_agent),
    enabled: me.enabled !== false,
    distributor_count: number(me.distributor_count, null),
    agent_rate_bp: number(me.agent_rate_bp, null),
    global_rate_bp: number(me.global_rate_bp),
    gmv_cents: number(me.gmv_cents),
  };
}

export async function fetchMe(): Promise<DistAccount> {
  const me = record(await requestJson('/api/dist/me'));
  return {
    ...toAccount(me),
    is_distributor: Boolean(me.is_distributor),
    is_agent: Boolean(me.is_agent),
    can_add_teacher: Boolean(me.can_add_teacher),
  };
}

const toAccount = (me: Readonly<Record<string, unknown>>): Account => ({
  alipay_bound: Boolean(me.alipay_bound),
  available_cents: number(me.available_cents),
  frozen_cents: number(me.frozen_cents),
  total_earned_cents: number(me.total_earned_cents),
  min_withdraw_cents: number(me.min_withdraw_cents),
  max_withdraw_cents: number(me.max_withdraw_cents),
});

export async function fetchEarnings(programme: Programme, offset = 0, limit = 20) {
  const answer = record(await requestJson(`/api/${programme}/earnings`, { query: { limit, offset } }));
  return { total: number(answer.total), items: list(answer.items).map(toCommission) };
}

function toCommission(value: unknown): CommissionEntry {
  const entry = record(value);
  return {
    id: text(entry.id),
    settled_at: toTime(entry.settled_at),
    status: text(entry.status),
    buyer_label: text(entry.buyer_label),
    base_cents: number(entry.base_cents),
    commission_cents: number(entry.commission_cents),
  };
}

export async function fetchWithdrawals(programme: Programme, offset = 0, limit = 20) {
  const answer = record(await requestJson(`/api/${programme}/withdrawals`, { query: { limit, offset } }));
  return { items: list(answer.items).map(toWithdrawal) };
}

const toTime = (value: unknown): ServerTime => (typeof value === 'number' ? value : text(value));

function toWithdrawal(value: unknown): WithdrawalEntry {
  const entry = record(value);
  return {
    id: text(entry.id),
    status: text(entry.status),
    amount_cents: number(entry.amount_cents),
    created_at: toTime(entry.created_at),
    paid_at: toTime(entry.paid_at),
    reject_reason: text(entry.reject_reason),
  };
}

export async function applyWithdraw(programme: Programme, amount_cents: number): Promise<void> {
  // Where money is on its way, some other page is no answer.
  await requestJson(`/api/${programme}/withdrawals`, {
    body: { amount_cents },
    // However late it comes, the answer settles whether the money is on its way.
    waitMs: Infinity,
  });
}

export async function cancelWithdraw(programme: Programme, id: string): Promise<void> {
  await send(`/api/${programme}/withdrawals/${segment(id)}/cancel`, { method: 'POST' });
}

/** `name` is the payee's own, as Alipay has verified it. */
export async function bindAlipay(programme: Programme, account: string, name: string): Promise<void> {
  await send(`/api/${programme}/alipay`, { method: 'PUT', body: { account, name } });
}

export async function listAgentDistributors(): Promise<AgentDistributorRow[]> {
  return list(record(await requestJson('/api/agent/distributors')).items).map(toDistributor);
}

function toDistributor(value: unknown): AgentDistributorRow {
  const row = record(value);
  return {
    user_id: text(row.user_id),
    display_name: text(row.display_name),
    phone_masked: text(row.phone_masked),
    status: text(row.status) || 'active',
    rate_bp_override: number(row.rate_bp_override, null),
    buyers_count: number(row.buyers_count),
    gmv_cents: number(row.gmv_cents),
    agent_earned_cents: number(row.agent_earned_cents),
    bound_at: text(row.bound_at),
  };
}

export async function setAgentDistributorRate(userId: string, rate_bp: number): Promise<void> {
  const path = `/api/agent/distributors/${segment(userId)}/rate`;
  await send(path, { method: 'PUT', body: { rate_bp } });
}

export async function unbindAgentDistributor(userId: string): Promise<void> {
  await send(`/api/agent/distributors/${segment(userId)}`, { method: 'DELETE' });
}

export const sendAgentDistributorCode = (phone: string) =>
  sendCode('/api/agent/distributors/send-code', phone);
export const sendTeacherClaimCode = (phone: string) => sendCode('/api/dist/teachers/send-code', phone);

/** Gives the seconds to wait before another can be sent. */
async function sendCode(path: string, phone: string): Promise<number> {
  return number(record(await requestJson(path, { body: { phone } })).cooldown_seconds, 60);
}

export async function addAgentDistributor(recruit: Recruit): Promise<{ user_id: string; phone: string }> {
  const added = record(await requestJson('/api/agent/distributors', { body: toBody(recruit) }));
  return { user_id: text(added.user_id), phone: text(added.phone) };
}

export async function recruitTeacher(recruit: Recruit) {
  const added = record(await requestJson('/api/dist/teachers', { body: toBody(recruit) }));
  return { user_id: text(added.user_id), phone: text(added.phone), display_name: text(added.display_name) };
}

const toBody = ({ phone, code, note }: Recruit) => ({ phone, code, note: note || undefined });

export async function listRecruitedTeachers(): Promise<RecruitedTeacher[]> {
  return list(await requestJson('/api/dist/teachers'), 'items').map(toRecruitedTeacher);
}

function toRecruitedTeacher(value: unknown): RecruitedTeacher {
  const teacher = record(value);
  return {
    user_id: text(teacher.user_id),
    phone_masked: text(teacher.phone_masked),
    display_name: text(teacher.display_name),
    students_count: number(teacher.students_count),
    attributed_students: number(teacher.attributed_students),
    bound_at: number(teacher.bound_at),
    revoked: teacher.revoked === true,
    revoked_at: number(teacher.revoked_at, null),
  };
}

/** The address of the picture that invites others. */
export async function fetchPoster(): Promise<string> {
  return text(record(await requestJson('/api/dist/poster')).url);
}
