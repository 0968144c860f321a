import { t } from '@/i18n';

import { boardDeadlineChip, resourceHref, subjectDotColor } from './board';

test('a deadline is told by the day on which it is', () => {
  const at = (day: number, hour: number, minute = 0) => new Date(2026, 2, day, hour, minute).getTime();
  const now = at(2, 10);
  const chips = [now, now + 1, at(3, 0), at(3, 23, 59), at(4, 0), at(13, 9, 5), null].map((deadline) =>
    Object.values(boardDeadlineChip(t, deadline, now)).join(', '),
  );
  expect(chips).toEqual([
    'Missed, muted',
    'Due today 10:00, danger',
    'Due tomorrow 00:00, warning',
    'Due tomorrow 23:59, warning',
    'Wed 00:00, neutral',
    'Fri 09:05, neutral',
    'No deadline, muted',
  ]);
});

test('every subject keeps its colour', () => {
  const subjects = [' Math ', 'physics', '物理', '', 'constructor'];
  expect(subjects.map(subjectDotColor)).toEqual([
    '#4A7DE0',
    '#7C5CD6',
    '#0E9FAC',
    '#0E9FAC',
    expect.stringMatching(/^#/),
  ]);
});

test('a resource opens where it can be found', () => {
  const resource = { id: 1, resourceRef: 'a/b', title: '', teacherDisplay: '', createdAt: null };
  expect(resourceHref({ ...resource, kind: 'mastery' })).toMatchObject({ params: { bookId: 'a/b' } });
  expect(resourceHref({ ...resource, kind: 'kb' })).toBeNull();
  expect(resourceHref({ ...resource, kind: 'book', resourceRef: '' })).toBeNull();
});
