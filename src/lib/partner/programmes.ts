import type { TextKey } from '@/i18n';

import { fetchAgentMe, fetchMe, type AgentAccount, type DistAccount, type Programme } from './client';

interface Texts {
  notMember: TextKey;
  withdraw: TextKey;
  withdrawals: TextKey;
  earnings: TextKey;
}

/** How the two programmes word what they have in common. */
export const programmeTexts: Record<Programme, Texts> = {
  agent: {
    notMember: 'agent.not_member',
    withdraw: 'agent.withdraw_title',
    withdrawals: 'agent.withdrawals_title',
    earnings: 'agent.earnings_title',
  },
  dist: {
    notMember: 'distribution.not_member',
    withdraw: 'distribution.withdraw_title',
    withdrawals: 'distribution.withdrawals_title',
    earnings: 'distribution.earnings_title',
  },
};

/** The account of a member; null for anyone else. */
export const memberships = {
  async agent(): Promise<AgentAccount | null> {
    const account = await fetchAgentMe();
    return account.is_agent ? account : null;
  },
  async dist(): Promise<DistAccount | null> {
    const account = await fetchMe();
    return account.is_distributor ? account : null;
  },
} satisfies Record<Programme, unknown>;
