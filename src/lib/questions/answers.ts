import { optionNamed } from '@/lib/chat';

/** The options that an answer names. It may name several, as "A,C" does. */
export function optionsNamed(answer: string, options: Readonly<Record<string, string>>): string[] {
  const whole = optionNamed(answer, options);
  if (whole !== undefined) return [whole];
  const names = /^[A-Z]+$/.test(answer) ? [...answer] : answer.split(/[,，、;；\s]+/).filter(Boolean);
  const named = names.map((name) => optionNamed(name, options)).filter((key) => key !== undefined);
  return named.length === names.length ? [...new Set(named)] : [];
}

/** An answer of several options, after one of them was pressed. */
export function toggleOption(answer: string, key: string): string {
  const chosen = chosenOptions(answer);
  const next = chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key];
  return next.sort().join(',');
}

export const chosenOptions = (answer: string) => answer.split(',').filter(Boolean);
