import { t } from '@/i18n';

import { resolveDisplayName } from './resolveDisplayName';

test.each([
  ['the name they chose', ' Lin ', '13800000001', 'Lin'],
  ['else their user name', ' ', '13800000001', '13800000001'],
  ['the end of an Apple account', '', 'apple_00.ab-cd', 'Learner · ABCD'],
  ['an Apple account without letters', '', 'apple_--', 'Learner · 0000'],
  ['nothing known', '', '', 'Guest'],
])('a person is called by %s', (_, display_name, username, expected) => {
  const status = {
    authenticated: true,
    user_id: '1',
    role: 'student',
    real_name: '',
    display_name,
    username,
  };
  expect(resolveDisplayName(t, status)).toBe(expected);
});
