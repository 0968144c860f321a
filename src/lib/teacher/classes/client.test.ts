import { revokeAssignment } from '@/lib/teacher/giving/assignments';
import { fetchReportOverview } from '@/lib/teacher/reports/overview';

import { phoneFetch } from '../../../../server/phone';
import { createSandbox } from '../../../../server/sandbox';
import { canResetClassCode, formatClassCode } from './classCode';
import {
  addStudent,
  checkPhone,
  deleteClass,
  joinTeacherClassByCode,
  previewTeacherClassByCode,
  resetClassJoinCode,
  sendStudentCode,
  unlinkStudent,
} from './client';

const sandbox = createSandbox();
const phone = '13900000001';
const signIn = (username: string) => {
  global.fetch = phoneFetch(sandbox, username);
};
beforeEach(() => signIn('13800000002'));

test('a student who agrees by a code is on the roster until taken off it', async () => {
  expect(await checkPhone(phone)).toBe('new');
  expect(await sendStudentCode(phone)).toBe(60);
  await expect(sendStudentCode(phone)).rejects.toMatchObject({ code: 'too_frequent', retryAfter: 60 });
  const student = { phone, real_name: '许诺', class_id: 3 };
  await expect(addStudent({ ...student, code: '000000' })).rejects.toMatchObject({ code: 'code_invalid' });

  const { user_id, bound_existing } = await addStudent({ ...student, code: '246810' });
  expect(bound_existing).toBe(false);
  expect(await checkPhone(phone)).toBe('bound_self');
  const names = async () => (await fetchReportOverview(1)).map(({ display_name }) => display_name);
  expect(await names()).toContain('许诺');
  await unlinkStudent(user_id);
  expect(await names()).not.toContain('许诺');
  expect(await checkPhone(phone)).toBe('existing_unbound');
});

test('what a number means is also read from its reason', async () => {
  const answers = [
    [{ available: true }, 'new'],
    [{ available: false, reason: 'owned_by_other' }, 'bound_other'],
    [{ available: false, reason: 'phone_taken' }, 'existing_unbound'],
    [{ available: false, reason: 'unknown' }, null],
  ] as const;
  for (const [body, status] of answers) {
    sandbox.fault({ path: '/api/teacher/students/check-phone', body, times: 1 });
    expect(await checkPhone(phone)).toBe(status);
  }
});

test('a colleague joins by the code of a class, which only its creator can change', async () => {
  const code = await resetClassJoinCode(2);
  const colleague = sandbox.world.people.find(({ user_id }) => user_id === 1005);
  if (colleague) colleague.role = 'teacher';
  signIn('13800000005');
  await expect(previewTeacherClassByCode('735920')).rejects.toMatchObject({ code: 'invalid_join_code' });
  expect(await previewTeacherClassByCode(code)).toMatchObject({ class_id: 2, student_count: 1 });
  expect(await joinTeacherClassByCode(code)).toMatchObject({ display: '八年级5班', linked_students: 1 });
  await expect(resetClassJoinCode(2)).rejects.toMatchObject({ code: 'not_class_creator' });
});

test('what was deleted or taken back is gone', async () => {
  await revokeAssignment(1);
  await expect(revokeAssignment(1)).rejects.toMatchObject({ status: 404 });
  await deleteClass(1);
  await expect(deleteClass(1)).rejects.toMatchObject({ code: 'class_not_found' });
});

test('a class code', () => {
  expect([' 123456 ', '12345', 'abcdef', ''].map(formatClassCode)).toEqual([
    '123 456',
    '12345',
    'abcdef',
    '',
  ]);
  expect([' creator ', 'Creator', ''].map((role) => canResetClassCode({ role }))).toEqual([
    true,
    false,
    false,
  ]);
});
