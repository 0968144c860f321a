import { t } from '@/i18n';
import { refusalText } from '@/lib/http';

import { phoneFetch } from '../../../server/phone';
import { createSandbox } from '../../../server/sandbox';
import { getClassOverview, joinByClassCode, previewJoinClass } from './client';

const sandbox = createSandbox();
global.fetch = phoneFetch(sandbox, '13900000009');

test('a student looks at a class by its code, then joins it', async () => {
  expect(await getClassOverview()).toEqual({ classes: [], myTeachers: [], pendingExams: 0 });
  expect(await previewJoinClass(' 428610 ')).toMatchObject({ display: '八年级2班', studentCount: 2 });

  const joined = await joinByClassCode('428610', ' 许诺 ');
  const teachers = [{ user_id: '1002', label: '周老师', subject: '数学' }, { user_id: '1007' }];
  expect(joined).toMatchObject({ classes: [{ classId: 1, teachers }], pendingExams: 2 });
  expect(await getClassOverview()).toEqual(joined);

  const refusals = [
    ['735920', 'You are already in another class — leave it first'],
    ['000000', 'The class code is invalid or has been reset by your teacher'],
  ] as const;
  for (const [code, text] of refusals) {
    const error: unknown = await joinByClassCode(code).catch((reason: unknown) => reason);
    expect(refusalText(t, error, 'dom_hw.err.')).toBe(text);
  }
});

test('odd answers are read for what they hold', async () => {
  const body = {
    classes: [{}, { id: '12' }, { grade: ' G8 ', name: '2' }],
    my_teachers: [
      { user_id: 7, real_name: 'Zhou', subject: 'Maths' },
      { user_id: '7', real_name: 'Zhou', subject: 'Physics' },
      { username: 'li' },
      { username: 'li' },
      {},
    ],
    pending_exams: '2.9',
  };
  sandbox.fault({ path: '/api/student/class-overview', body, times: 1 });
  const { classes, myTeachers, pendingExams } = await getClassOverview();
  expect(classes).toMatchObject([
    { classId: 12, display: '' },
    { classId: 0, display: 'G82' },
  ]);
  expect(myTeachers.map(({ label }) => label)).toEqual(['Zhou', 'li']);
  expect(pendingExams).toBe(2);
});
