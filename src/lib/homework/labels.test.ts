import { t } from '@/i18n';

import { questionTypeLabel, verdictLabel } from './labels';

test('what the app does not know gets a label as well', () => {
  expect(['concept', '', 'essay'].map((type) => questionTypeLabel(t, type))).toEqual([
    'True or false',
    'Question',
    'Question',
  ]);
  expect(['ai_failed', 'needs_review', 'odd'].map((verdict) => verdictLabel(t, verdict))).toEqual([
    'AI grading did not finish',
    'Needs review',
    'Needs review',
  ]);
});
