/** The options that an answer names, by their letters or their texts. It may name several, as "A,C" does. */
export function optionsNamed(answer: string, options: Readonly<Record<string, string>>): string[] {
  const keys = Object.keys(options);
  const find = (name: string) =>
    keys.find((key) => plain(key) === plain(name)) ?? keys.find((key) => plain(options[key]) === plain(name));

  const whole = find(answer);
  if (whole !== undefined || !answer.trim()) return whole === undefined ? [] : [whole];
  const names = /^[A-Z]+$/.test(answer) ? [...answer] : answer.split(/[,，、;；\s]+/).filter(Boolean);
  const named = names.map(find).filter((key) => key !== undefined);
  return named.length === names.length ? named : [];
}

const plain = (text = '') => text.trim().toLowerCase();

/** An answer of several options, after one of them was pressed. */
export function toggleOption(answer: string, key: string): string {
  const chosen = chosenOptions(answer);
  const next = chosen.includes(key) ? chosen.filter((other) => other !== key) : [...chosen, key];
  return next.sort().join(',');
}

export const chosenOptions = (answer: string) => answer.split(',').filter(Boolean);
