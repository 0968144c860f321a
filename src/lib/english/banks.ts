import type { WordBank } from './client';

/** The lists that word banks stand in. */
export const bankAxes = ['standard', 'subject', 'scene'] as const;
export type BankAxis = (typeof bankAxes)[number];

export interface BankGroup {
  /** Empty for banks without a group. */
  label: string;
  banks: WordBank[];
}

/** Banks of a list, with neighbours of the same group together. School levels have no groups. */
export function groupBanks(banks: readonly WordBank[], axis: BankAxis): BankGroup[] {
  const groups: BankGroup[] = [];
  for (const bank of banks) {
    if (bank.type !== axis) continue;
    const label = axis === 'standard' ? '' : bank.grp;
    const last = groups.at(-1);
    if (last?.label === label) last.banks.push(bank);
    else groups.push({ label, banks: [bank] });
  }
  return groups;
}

/** The bank that was stored by its id, or else the best one to begin with. */
export const chosenBank = (banks: readonly WordBank[], stored: string | null): WordBank | undefined =>
  banks.find(({ id }) => String(id) === stored) ??
  banks.find(({ default_pick }) => default_pick) ??
  banks.find(({ type }) => type === 'standard') ??
  banks[0];
