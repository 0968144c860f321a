/*
 * Lets a student see their class, look at a class by its code and join it. Both the preview and
 * the joining find the class through findByCode, but only joining changes the pupil. Joining
 * answers with the same overview as the first route, built after the change.
 */
import { z } from 'zod';

import { readBody, Refusal, type App } from './requests';
import {
  displayOf,
  joinClass,
  pendingExams,
  pupilOf,
  pupilsIn,
  teacherCards,
  type SchoolClass,
} from './school';
import type { World } from './world';

const joining = z.object({ code: z.string(), real_name: z.string() });

/** The school as students see it. */
export function addHomework(app: App, world: World) {
  const classCard = (row: SchoolClass) => ({
    class_id: row.id,
    grade: row.grade,
    name: row.name,
    display: displayOf(row),
    teachers: teacherCards(world, row.teachers),
  });

  // A pupil without a class has a null class_id, which matches no class, so the list is empty.
  function overviewOf(person: Parameters<typeof pupilOf>[1]) {
    const pupil = pupilOf(world, person);
    return {
      classes: world.school.classes.filter(({ id }) => id === pupil.class_id).map(classCard),
      my_teachers: teacherCards(world, pupil.teachers),
      pending_exams: pendingExams(world.school, pupil),
    };
  }

  function findByCode(code: string): SchoolClass {
    // The code must match exactly: case and spaces count.
    const found = world.school.classes.find(({ join_code }) => join_code === code);
    const text = ['No class has this code', '没有这个班级码对应的班级'] as const;
    if (!found) throw new Refusal(404, text, { code: 'invalid_join_code' });
    return found;
  }

  app.get('/api/student/class-overview', (c) => c.json(overviewOf(c.var.person)));

  app.post('/api/student/classes/preview', async (c) => {
    const found = findByCode((await readBody(c, joining.pick({ code: true }))).code);
    return c.json({ ...classCard(found), student_count: pupilsIn(world, found).length });
  });

  app.post('/api/student/classes/join', async (c) => {
    const { code, real_name } = await readBody(c, joining);
    const found = findByCode(code);
    const pupil = pupilOf(world, c.var.person);
    // Joining the class one is already in passes this check; only a different class is refused,
    // before anything is changed.
    if (pupil.class_id !== null && pupil.class_id !== found.id) {
      const text = ['You are in another class already', '你已经在别的班级'] as const;
      throw new Refusal(409, text, { code: 'already_in_class' });
    }
    // An empty name keeps the one already stored.
    pupil.real_name = real_name || pupil.real_name;
    joinClass(world.school, pupil, found);
    return c.json(overviewOf(c.var.person));
  });
}
