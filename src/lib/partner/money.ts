export const yuan = (cents: number): string => (cents / 100).toFixed(2);

/** Reads a typed amount. Commas are refused, since people write them both for thousands and for decimals. */
export function toCents(text: string): number | null {
  const typed = text.replace(/\s/g, '');
  if (!/^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(typed)) return null;
  const amount = Number(typed);
  return amount > 0 && Number.isFinite(amount) ? Math.round(amount * 100) : null;
}

/** A rate in basis points: 1250 is "12.5%". */
export const rateText = (basisPoints: number): string => `${Math.round(basisPoints) / 100}%`;

interface Limits {
  min_withdraw_cents: number;
  max_withdraw_cents: number;
  available_cents: number;
}

/** Whether so much can be withdrawn at once. Less than a cent is nothing. */
export const isWithin = (cents: number, limits: Limits): boolean =>
  cents >= Math.max(1, limits.min_withdraw_cents) &&
  cents <= limits.max_withdraw_cents &&
  cents <= limits.available_cents;
