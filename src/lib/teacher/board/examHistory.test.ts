/*
 * These tests cover a student's papers, from the server's answer to the score and chip of a row.
 * One asks the sandbox for a whole history; the rest pass single rows through
 * `normalizeExamHistory`, so defaults for absent fields are tested along with `examRowDisplay`.
 * All deadlines come from `at`, in the device's own time zone, as the code compares local days.
 */
import { phoneFetch } from '../../../../server/phone';
import { createSandbox } from '../../../../server/sandbox';
import { examRowDisplay, fetchStudentExams, monthDayParts, normalizeExamHistory } from './examHistory';

global.fetch = phoneFetch(createSandbox(), '13800000002');

test('all papers of a student, with how the class did', async () => {
  const { studentUserId, classId, rows } = await fetchStudentExams('1005');
  expect({ studentUserId, classId }).toEqual({ studentUserId: '1005', classId: 1 });
  expect(rows.map(({ status, pct, classAvg, beatPct }) => [status, pct, classAvg, beatPct])).toEqual([
    ['graded', 80, 65, 100],
    ['submitted', null, null, null],
    ['expired', null, null, null],
    ['in_progress', null, null, null],
  ]);
});

// As the phone's clock shows it.
const at = (day: number, hour: number) => new Date(2026, 2, day, hour).getTime() / 1000;

// Now is 20:00 on 7 March. A deadline of exactly now is not yet late, one second earlier is. The
// status is not trimmed, so "graded " counts as unknown.
test.each([
  [{ status: 'graded', pct: 85, beat_pct: 40 }, 85, ['beat', { n: 40 }, 'muted']],
  [{ status: 'graded', pct: 0 }, 0, null],
  [{ status: 'graded', beat_pct: 40 }, null, null],
  [{ status: 'grading', pct: 85 }, null, ['grading', undefined, 'muted']],
  [{ status: 'expired' }, null, ['expired', undefined, 'warnc']],
  [{ status: 'graded ' }, null, ['other', undefined, 'muted']],
  [{ status: 'assigned' }, null, ['due', undefined, 'urg']],
  [{ status: 'assigned', deadline_ts: at(7, 20) - 1 }, null, ['due_late', undefined, 'urg']],
  [{ status: 'assigned', deadline_ts: at(7, 20) }, null, ['due_tonight', undefined, 'urg']],
  [{ status: 'assigned', deadline_ts: at(7, 23) }, null, ['due_tonight', undefined, 'urg']],
  // In China, this is still the same day in UTC.
  [{ status: 'assigned', deadline_ts: at(8, 7) }, null, ['due_date', { m: 3, d: 8 }, 'urg']],
])('at eight in the evening, %j', (row, score, chip) => {
  // The null ahead of the row must be dropped, or `shown` would be the wrong one.
  const [shown] = normalizeExamHistory({ rows: [null, row] }).rows;
  const [name, params, level] = chip ?? [];
  // `toEqual` ignores undefined keys, so chips without `params` match too.
  expect(shown && examRowDisplay(shown, at(7, 20))).toEqual({
    score,
    scoreShown: score !== null,
    chip: chip && { key: `teacher.kb_exam_${String(name)}`, params, level },
  });
});

// Evening starts at 18 sharp; before that the hour itself is shown.
test.each([
  [12, 'dom_hw.due_today', { time: '12:00' }],
  [18, 'teacher.kb_exam_due_tonight', undefined],
])("in the morning, a paper that is due at %i o'clock", (hour, key, params) => {
  const [row] = normalizeExamHistory({ rows: [{ status: 'assigned', deadline_ts: at(7, hour) }] }).rows;
  expect(row && examRowDisplay(row, at(7, 8)).chip).toEqual({ key, params, level: 'urg' });
});

test('no day before the first', () => {
  // Negative seconds are raised to 0, the first day of 1970.
  expect(monthDayParts(-86_400 * 40)).toEqual({ m: 1, d: 1 });
});
