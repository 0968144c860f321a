/*
 * Lets teachers create, rename and delete their classes, and join a colleague's class with its
 * code. The handlers change the shared `school` in place and mostly answer with `cardOf`, which
 * shows the class from the caller's side. The order of `teachers` carries meaning: the first is
 * the creator, and those who join are added at the end.
 */
import { randomInt } from 'node:crypto';
import { z } from 'zod';

import { readBody, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { displayOf, findClass, pupilsIn, teacherCards, type SchoolClass } from './school';

/**
 * Both are trimmed before the length check, so a name of blanks is refused, and `readClass`
 * compares trimmed text.
 */
const classShape = z.object({ grade: z.string().trim().min(1), name: z.string().trim().min(1) });

/**
 * The upper bound is exclusive, so codes run from 100000 to 999999 and have six digits without
 * padding.
 */
const newCode = () => String(randomInt(100_000, 1_000_000));

/** The classes of those who teach them. */
export function addClasses(app: App, world: World) {
  // Hold on to `school`, not to its `classes`: deleting a class puts a new array there, and a
  // reference to the old one would go stale.
  const { school } = world;
  const path = '/api/teacher/classes';

  const roleOf = ({ teachers }: SchoolClass, teacher: number) =>
    teachers[0] === teacher ? 'creator' : 'member';

  // `role` at the top is the caller's own; each teacher in the list carries theirs.
  const cardOf = (row: SchoolClass, { user_id }: Call['var']['person']) => ({
    id: row.id,
    grade: row.grade,
    name: row.name,
    display: displayOf(row),
    student_count: pupilsIn(world, row).length,
    join_code: row.join_code,
    role: roleOf(row, user_id),
    teacher_count: row.teachers.length,
    teachers: teacherCards(world, row.teachers).map((card) => ({ ...card, role: roleOf(row, card.user_id) })),
  });

  const ownClasses = (c: Call) =>
    school.classes.filter(({ teachers }) => teachers.includes(c.var.person.user_id));

  /** A grade and a name that no other class of the teacher has. */
  async function readClass(c: Call, renamed?: SchoolClass) {
    const fields = await readBody(c, classShape);
    // `renamed` is compared as an object, so a class may keep its own grade and name. Classes of
    // other teachers don't matter unless the caller teaches them too.
    const isTaken = ownClasses(c).some(
      (other) => other !== renamed && other.grade === fields.grade && other.name === fields.name,
    );
    const text = ['There is such a class already', '该班级已存在'] as const;
    if (isTaken) throw new Refusal(409, text, { code: 'class_exists' });
    return fields;
  }

  app.get(path, (c) => c.json({ classes: ownClasses(c).map((row) => cardOf(row, c.var.person)) }));

  app.post(path, async (c) => {
    const { person } = c.var;
    const id = 1 + Math.max(0, ...school.classes.map((row) => row.id));
    const made = { ...(await readClass(c)), id, join_code: newCode(), teachers: [person.user_id] };
    school.classes.push(made);
    return c.json(cardOf(made, person));
  });

  app.patch(`${path}/:id`, async (c) => {
    const found = findClass(world, c);
    // A refusal in `readClass` comes before the assignment and leaves the class as it was. The
    // shape lets only `grade` and `name` through, so the id, code and teachers can't be
    // overwritten.
    Object.assign(found, await readClass(c, found));
    return c.json(cardOf(found, c.var.person));
  });

  app.delete(`${path}/:id`, (c) => {
    const { id } = findClass(world, c);
    school.classes = school.classes.filter((other) => other.id !== id);
    // Pupils lose the class but keep their `teachers`.
    for (const pupil of school.pupils) if (pupil.class_id === id) pupil.class_id = null;
    return c.json({ ok: true });
  });

  app.post(`${path}/:id/join-code/reset`, (c) => {
    const found = findClass(world, c);
    if (found.teachers[0] !== c.var.person.user_id) {
      const text = ['Only the class creator can reset the code', '只有创建该班的老师可以重置班级码'] as const;
      throw new Refusal(403, text, { code: 'not_class_creator' });
    }
    found.join_code = newCode();
    return c.json({ join_code: found.join_code });
  });

  app.post(`${path}/join-by-code`, async (c) => {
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
    // Picked before the loop below adds the teacher, so the count covers new links only: with
    // three pupils, one of them linked already, it is 2, and joining again gives 0.
    const linked = pupils.filter(({ teachers }) => !teachers.includes(user_id));
    for (const pupil of linked) pupil.teachers.push(user_id);
    if (!found.teachers.includes(user_id)) found.teachers.push(user_id);
    const role = roleOf(found, user_id);
    return c.json({ class_id, display: displayOf(found), role, linked_students: linked.length });
  });
}
