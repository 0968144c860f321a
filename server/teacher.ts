/*
 * Registers the teacher API for classes, pupils and assignments behind one role check. Handlers
 * find their row in `world.school`, refuse with a coded error if there is none, and otherwise
 * change the shared objects in place. Teachers are linked twice, in a class's `teachers` and in
 * each pupil's own list, and joining by code updates both. Adding a pupil first needs a code sent
 * to the number, which the final request then spends.
 */
import { randomInt } from 'node:crypto';
import { z } from 'zod';

import { openAccount } from './auth';
import { createCodes } from './codes';
import { addReports } from './reports';
import { readBody, Refusal, type App, type Call } from './requests';
import { displayOf, findPupil, joinClass, pupilOf, pupilsIn, teacherCards, type SchoolClass } from './school';
import type { World } from './world';

const phoneShape = z.object({ phone: z.string() });
const newStudent = phoneShape.extend({
  code: z.string(),
  real_name: z.string().optional(),
  class_id: z.int().nullable(),
});

/** The school as its teachers see it. */
export function addTeacher(app: App, world: World) {
  // Shared by the routes that send and spend codes, so it must not be created per request.
  const codes = createCodes();
  const { school } = world;

  // Registered first so that it runs ahead of every route below, including those from
  // `addReports`.
  app.use('/api/teacher/*', async (c, next) => {
    if (c.var.person.role !== 'teacher') {
      const text = ['This is for teachers only', '仅教师可用'] as const;
      throw new Refusal(403, text, { code: 'teacher_disabled' });
    }
    await next();
  });
  addReports(app, world);

  function findClass(c: Call): SchoolClass {
    // An id that is no number becomes NaN, which equals nothing, so it ends in the same 404 as an
    // unknown class.
    const found = school.classes.find(({ id }) => id === Number(c.req.param('id')));
    const text = ['This class no longer exists', '该班级不存在或已解散'] as const;
    if (!found) throw new Refusal(404, text, { code: 'class_not_found' });
    return found;
  }

  app.delete('/api/teacher/classes/:id', (c) => {
    const { id } = findClass(c);
    // This puts a new array in place, so read `school.classes` afresh instead of holding on to the
    // list.
    school.classes = school.classes.filter((other) => other.id !== id);
    // Without this, pupils would point to a class that is gone. Their teachers stay linked.
    for (const pupil of school.pupils) if (pupil.class_id === id) pupil.class_id = null;
    return c.json({ ok: true });
  });

  app.post('/api/teacher/classes/:id/join-code/reset', (c) => {
    const found = findClass(c);
    // The first teacher in the list counts as the creator, so the order matters and newcomers must
    // go to the end.
    if (found.teachers[0] !== c.var.person.user_id) {
      const text = ['Only the class creator can reset the code', '只有创建该班的老师可以重置班级码'] as const;
      throw new Refusal(403, text, { code: 'not_class_creator' });
    }
    // The upper bound is exclusive, giving 100000 to 999999 and thus six digits. It is kept as a
    // string because joining compares it with the string from the body. The former code stops
    // matching at once.
    found.join_code = String(randomInt(100_000, 1_000_000));
    return c.json({ join_code: found.join_code });
  });

  app.post('/api/teacher/classes/join-by-code', async (c) => {
    const { code, preview } = await readBody(c, z.object({ code: z.string(), preview: z.boolean() }));
    const found = school.classes.find(({ join_code }) => join_code === code);
    const text = ['No class has this code', '没有这个班级码对应的班级'] as const;
    if (!found) throw new Refusal(404, text, { code: 'invalid_join_code' });
    const pupils = pupilsIn(world, found);
    const { id: class_id, grade, name } = found;
    // A preview returns before anything is changed.
    if (preview) {
      const teachers = teacherCards(world, found.teachers);
      return c.json({ class_id, grade, name, teachers, student_count: pupils.length });
    }
    const { user_id } = c.var.person;
    // Gathered before the links are made, so the answer counts only new ones: in a class of 30
    // with 4 already linked, it says 26. Joining again links nobody and adds no duplicates.
    const linked = pupils.filter(({ teachers }) => !teachers.includes(user_id));
    for (const pupil of linked) pupil.teachers.push(user_id);
    if (!found.teachers.includes(user_id)) found.teachers.push(user_id);
    // A creator who enters the code of their own class remains the creator.
    const role = found.teachers[0] === user_id ? 'creator' : 'member';
    return c.json({ class_id, display: displayOf(found), role, linked_students: linked.length });
  });

  /** What adding the owner of this number would do. */
  function phoneStatus(phone: string, teacher: number) {
    // A 1, then a digit from 3 to 9, then nine more: 19912345678 fits, 11912345678 does not.
    if (!/^1[3-9]\d{9}$/.test(phone)) return 'invalid';
    const person = world.people.find(({ username }) => username === phone);
    if (!person) return 'new';
    const { teachers } = pupilOf(world, person);
    if (teachers.includes(teacher)) return 'bound_self';
    // Reached only when the asking teacher is not in the list, so any entry here is somebody else.
    return teachers.length ? 'bound_other' : 'existing_unbound';
  }

  app.get('/api/teacher/students/check-phone', (c) => {
    // A missing number becomes an empty string, which is reported as invalid and not available.
    const status = phoneStatus(c.req.query('phone') ?? '', c.var.person.user_id);
    return c.json({ status, available: status === 'new' || status === 'existing_unbound' });
  });

  app.post('/api/teacher/students/send-code', async (c) =>
    c.json(codes.send((await readBody(c, phoneShape)).phone)),
  );

  app.post('/api/teacher/students', async (c) => {
    const { phone, code, real_name = '', class_id } = await readBody(c, newStudent);
    const { user_id } = c.var.person;
    const status = phoneStatus(phone, user_id);
    // Checked ahead of `codes.use`, so the code is not spent on a request that is refused anyway.
    if (status === 'bound_self' || status === 'bound_other') {
      throw new Refusal(409, ['This student has a teacher already', '该学生已有老师'], { code: status });
    }
    codes.use(phone, code);
    // The number stands in for an omitted or empty name on the account, while the pupil's
    // `real_name` stays empty.
    const person = openAccount(world, phone, real_name || phone);
    const pupil = pupilOf(world, person);
    const found = school.classes.find(({ id }) => id === class_id);
    // Starts without a class; `joinClass` runs only if the given id was found.
    Object.assign(pupil, { class_id: null, real_name, teachers: [user_id] });
    if (found) joinClass(school, pupil, found);
    return c.json({ user_id: person.user_id, phone, bound_existing: status === 'existing_unbound' });
  });

  app.delete('/api/teacher/students/:id', (c) => {
    const pupil = findPupil(world, c);
    // Takes away just this teacher's link and leaves the pupil's class alone.
    pupil.teachers = pupil.teachers.filter((teacher) => teacher !== c.var.person.user_id);
    return c.json({ ok: true });
  });

  app.delete('/api/teacher/assignments/:id', (c) => {
    const id = Number(c.req.param('id'));
    const { user_id } = c.var.person;
    // An unknown id, another teacher's assignment and one already withdrawn all get the same 404.
    const mine = school.assignments.find((row) => row.id === id && row.teacher === user_id && !row.revoked);
    const text = ['This assignment no longer exists', '该布置不存在或已撤回'] as const;
    if (!mine) throw new Refusal(404, text, { code: 'assignment_not_found' });
    // The row stays in the list and is only marked, so code that reads assignments has to look at
    // this flag.
    mine.revoked = true;
    return c.json({ ok: true });
  });
}
