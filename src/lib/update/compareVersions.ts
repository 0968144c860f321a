/** 1 when the first version is the newer, -1 when it is the older. A part that is missing or no number counts as 0. */
export function compareVersions(first: string, second: string): -1 | 0 | 1 {
  const [numbers, others] = [numbersOf(first), numbersOf(second)];
  const length = Math.max(numbers.length, others.length);
  for (let position = 0; position < length; position += 1) {
    const difference = (numbers[position] ?? 0) - (others[position] ?? 0);
    if (difference) return difference > 0 ? 1 : -1;
  }
  return 0;
}

const numbersOf = (version: string) => version.split('.').map((part) => Number(part) || 0);
