import { t } from '@/i18n';

import { ageText } from './time';

const now = new Date(2026, 2, 14, 12).getTime();

test.each([
  [-5, 'Just now'],
  [59, 'Just now'],
  [60, '1 min ago'],
  [3599, '59 min ago'],
  [3600, '1 hr ago'],
  [86_400, '1 days ago'],
  [604_799, '6 days ago'],
  [604_800, '3/7'],
])('a change %i seconds ago', (age, text) => expect(ageText(t, now / 1000 - age, now)).toBe(text));

test('a change at an unknown time', () => expect(ageText(t, 0)).toBe(''));
