/*
 * Registers the pupil routes of the teacher API and mounts the neighbouring teacher features
 * behind the same role check. Handlers look up pupils and classes in the shared `world` and change
 * those objects in place. Adding a pupil takes two steps: a code is sent to the number, then the
 * final request spends that code, opens the account and ties the pupil to the calling teacher.
 * `rowOf` shapes the answer for both the list and a change.
 */
import { z } from 'zod';

import { openAccount } from '../auth';
import { createCodes } from '../codes';
import { copyGivenPaths } from '../learning';
import type { Person } from '../people';
import { nowSeconds, readBody, Refusal, type App } from '../requests';
import type { World } from '../world';
import { addAssignments } from './assignments';
import { addClassBoard } from './classBoard';
import { addClasses } from './classes';
import { addDigests } from './digests';
import { addPaperReports } from './paperReports';
import { addReports, lastActive } from './reports';
import {
  assignmentsOf,
  displayOf,
  findPupil,
  joinClass,
  pendingExams,
  pupilOf,
  rosterOf,
  type Pupil,
} from './school';

const phoneShape = z.object({ phone: z.string() });
const newStudent = phoneShape.extend({
  code: z.string(),
  real_name: z.string().optional(),
  class_id: z.int().nullable(),
});

const studentChange = z.object({
  real_name: z.string().optional(),
  class_id: z.int().nullable().optional(),
});

/** The school as its teachers see it. */
export function addTeacher(app: App, world: World) {
  // Sending a code and spending it must go through this one object, so it is created once for all
  // requests.
  const codes = createCodes();
  const { school } = world;

  // Must come before the routes below, since Hono runs handlers in the order they were registered.
  app.use('/api/teacher/*', async (c, next) => {
    if (c.var.person.role !== 'teacher') {
      const text = ['Teacher workspace is closed', '教师工作台暂未开放'] as const;
      throw new Refusal(403, text, { code: 'teacher_disabled' });
    }
    await next();
  });
  addClasses(app, world);
  addAssignments(app, world);
  addReports(app, world);
  addPaperReports(app, world);
  // The inner call runs first, as the class board needs what `addDigests` returns.
  addClassBoard(app, world, addDigests(app, world));

  app.get('/api/teacher/students', (c) => {
    // One index for the whole list, so that rows need not search the people again.
    const names = new Map(world.people.map((person) => [person.user_id, person]));
    return c.json({ students: rosterOf(world, c).map((pupil) => rowOf(pupil, names.get(pupil.user_id))) });
  });

  function rowOf(pupil: Pupil, person?: Person) {
    const { user_id, real_name, class_id } = pupil;
    const own = school.classes.find(({ id }) => id === class_id);
    const isSignedIn = [...world.sessions.values()].some((known) => known.user_id === user_id);
    // A pupil without recorded activity but with an open session counts as active now. With
    // neither, this is null and `never_login` turns true.
    const last_login_at = lastActive(pupil) ?? (isSignedIn ? nowSeconds() : null);
    return {
      user_id: String(user_id),
      phone: person?.username,
      real_name,
      display_name: person?.display_name,
      class_id,
      class_display: own && displayOf(own),
      last_login_at,
      never_login: last_login_at === null,
      assigned_count: assignmentsOf(school, pupil).length,
      pending_exam_count: pendingExams(school, pupil),
    };
  }

  app.patch('/api/teacher/students/:id', async (c) => {
    const pupil = findPupil(world, c);
    // The default applies only to an omitted name; an empty string is stored as given.
    const { real_name = pupil.real_name, class_id } = await readBody(c, studentChange);
    pupil.real_name = real_name;
    // Three cases: a known id joins that class, null leaves the present class, and an omitted or
    // unknown id changes nothing.
    const next = school.classes.find(({ id }) => id === class_id);
    if (next) joinClass(school, pupil, next);
    else if (class_id === null) pupil.class_id = null;
    copyGivenPaths(world, pupil.user_id);
    return c.json(
      rowOf(
        pupil,
        world.people.find(({ user_id }) => user_id === pupil.user_id),
      ),
    );
  });

  /** What adding the owner of this number would do. */
  function phoneStatus(phone: string, teacher: number) {
    // Eleven digits, the second from 3 to 9: 13800000001 passes, 12800000001 is invalid.
    if (!/^1[3-9]\d{9}$/.test(phone)) return 'invalid';
    const person = world.people.find(({ username }) => username === phone);
    if (!person) return 'new';
    const { teachers } = pupilOf(world, person);
    // Tested before the length, so with teachers [7, 9], teacher 9 gets `bound_self` and teacher 8
    // gets `bound_other`.
    if (teachers.includes(teacher)) return 'bound_self';
    return teachers.length ? 'bound_other' : 'existing_unbound';
  }

  app.get('/api/teacher/students/check-phone', (c) => {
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
    // Refused before `codes.use`, so a pupil who is already taken does not cost the code.
    if (status === 'bound_self' || status === 'bound_other') {
      throw new Refusal(409, ['This student has a teacher already', '该学生已有老师'], { code: status });
    }
    codes.use(phone, code);
    const person = openAccount(world, phone, real_name || phone);
    const pupil = pupilOf(world, person);
    const found = school.classes.find(({ id }) => id === class_id);
    // The class is cleared before joining, so a null or unknown `class_id` leaves the pupil
    // without a class.
    Object.assign(pupil, { class_id: null, real_name, teachers: [user_id] });
    if (found) joinClass(school, pupil, found);
    copyGivenPaths(world, person.user_id);
    return c.json({ user_id: person.user_id, phone, bound_existing: status === 'existing_unbound' });
  });

  app.delete('/api/teacher/students/:id', (c) => {
    const pupil = findPupil(world, c);
    // Drops only the calling teacher; the account, the class and other teachers stay as they are.
    pupil.teachers = pupil.teachers.filter((teacher) => teacher !== c.var.person.user_id);
    return c.json({ ok: true });
  });
}
