import { clockText } from '@/lib/time';

/** When a paper is due, as the teacher chooses it. */
export interface Due {
  /** The start of the day, in milliseconds. */
  day: number | null;
  /** "22:00". */
  time: string;
}

/** Every half hour from six in the morning, and the end of the day. */
export const dueTimes: readonly string[] = [
  ...Array.from({ length: 36 }, (_, index) => clockText(new Date(2000, 0, 1, 6, index * 30))),
  '23:59',
];

/** In seconds. */
export function deadlineOf({ day, time }: Due): number | undefined {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return day === null ? undefined : new Date(day).setHours(hours, minutes) / 1000;
}
