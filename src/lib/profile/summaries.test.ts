import { t } from '@/i18n';

import { realnameSummary, youthSummary } from './summaries';

test.each([
  [undefined, ''],
  [{ verified: false, masked_name: '林**' }, 'Not verified'],
  [{ verified: true, masked_name: null }, 'Verified'],
  [{ verified: true, masked_name: '林**' }, 'Verified · 林**'],
])('the real name where the server says %j', (status, text) => expect(realnameSummary(t, status)).toBe(text));

const on = { locked: true, reason: '', remainingSeconds: null, settings: { enforced: false } } as const;

test.each([
  [{ locked: null }, ''],
  [{ locked: false }, 'Not enabled'],
  [{ reason: 'daily_limit' }, 'Daily limit reached'],
  [{ reason: 'curfew' }, 'Curfew — back tomorrow morning'],
  [{}, 'Enabled'],
  [{ remainingSeconds: -5 }, 'Enabled · 0 min left today'],
  [
    { remainingSeconds: 125.5, settings: { enforced: true } },
    "Enabled by minors' protection · 2 min left today",
  ],
] as const)('youth mode with %j', (state, text) => expect(youthSummary(t, { ...on, ...state })).toBe(text));
