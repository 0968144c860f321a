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
