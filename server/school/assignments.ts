/*
 * Registers the routes by which a teacher lists what they can give, gives it to students, sees
 * what was given and takes it back. A post looks the resource up among the teacher's own, turns
 * the chosen students and classes into lists of ids and hands these to `assign`, along with the
 * shared `school`. The other routes work on the rows in `school.assignments`, where `teacher` and
 * `revoked` decide what the caller gets to see.
 */
import { z } from 'zod';

import { ownBooks } from '../books';
import { questionsOf, type PaperContent } from '../exams';
import { ownBases } from '../knowledge/bases';
import { copyGivenPaths } from '../learning';
import { readBody, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { assign, pupilsIn, rosterOf, type Assignment } from './school';

/**
 * Student ids come as text, class ids as integers. `deadline` is in Unix seconds and is only used
 * for an exam.
 */
const giftShape = z.object({
  student_ids: z.array(z.string()),
  class_ids: z.array(z.int()),
  kind: z.enum(['exam', 'mastery', 'kb', 'book']),
  resource_ref: z.string(),
  deadline: z.number().optional(),
});

/**
 * Full marks of a paper: questions worth 5, 5 and 10 give 20, no questions give 0.
 */
export const scoreOf = (content: PaperContent) =>
  questionsOf(content).reduce((sum, { score }) => sum + score, 0);

/** What teachers give to their students. */
export function addAssignments(app: App, world: World) {
  const { school } = world;
  const path = '/api/teacher/assignments';

  function resourcesOf(c: Call) {
    const { user_id } = c.var.person;
    // A row belongs to one student, so something given to three students and taken back from one
    // counts 2.
    const given = (ref: string) => ({
      ref,
      assigned_count: school.assignments.filter(
        ({ teacher, resource_ref, revoked }) => teacher === user_id && resource_ref === ref && !revoked,
      ).length,
    });
    // A base goes by its name, a book or path by its id. The post handler compares `resource_ref`
    // with these same refs, so both must change together.
    return {
      kb: ownBases(c, world).map(({ name, files }) => ({
        ...given(name),
        title: name,
        file_count: files.length,
      })),
      books: ownBooks(c, world).map(({ id, title, status }) => ({
        ...given(id),
        title,
        ready: ['ready', 'completed', 'compiled'].includes(status),
      })),
      mastery: (world.paths.get(user_id) ?? []).map(({ path_id, name, map }) => ({
        ...given(path_id),
        title: name,
        kp_count: map.counts.total,
      })),
    };
  }

  app.get('/api/teacher/resources', (c) => c.json(resourcesOf(c)));

  // Keeps `revoked` and the raw `task` out of the answer. Without a task, `record` is undefined
  // and JSON drops it.
  const rowOf = ({ task, class_id, revoked, ...row }: Assignment) => ({
    ...row,
    student_user_id: String(row.student_user_id),
    status: 'active',
    record: task && {
      paper_title: row.title,
      max_score: scoreOf(task.content),
      deadline_ts: task.deadline_ts,
      source: class_id === null ? 'manual' : 'class',
      class_id,
    },
  });

  app.get(path, (c) => {
    const { student_user_id = '', kind = '' } = c.req.query();
    const rows = school.assignments.filter(
      (row) =>
        row.teacher === c.var.person.user_id &&
        !row.revoked &&
        (!student_user_id || String(row.student_user_id) === student_user_id) &&
        (!kind || row.kind === kind),
    );
    return c.json({ assignments: rows.map(rowOf) });
  });

  app.post(path, async (c) => {
    const { kind, resource_ref, deadline = null, ...targets } = await readBody(c, giftShape);
    const { user_id } = c.var.person;
    // Stays undefined for every kind but an exam. Someone else's paper isn't found either and gets
    // the same 409 as an unfinished one.
    const paper = school.papers.find(
      ({ owner, paper_id }) => owner === user_id && kind === 'exam' && paper_id === resource_ref,
    );
    if (kind === 'exam' && !(paper?.status === 'ready' && paper.content)) {
      throw new Refusal(409, ['The paper is not ready', '试卷还没有准备好'], { code: 'paper_not_ready' });
    }
    const { kb, books, mastery } = resourcesOf(c);
    const title =
      paper?.title ?? [...kb, ...books, ...mastery].find(({ ref }) => ref === resource_ref)?.title;
    if (title === undefined) {
      throw new Refusal(404, ['This is not yours', '该资源不属于你'], { code: 'not_your_resource' });
    }

    // `deadline` is in seconds and `Date.now()` in milliseconds, hence the factor. A missing
    // deadline or 0 is refused like one that has passed.
    if (kind === 'exam' && !(deadline && deadline * 1000 > Date.now())) {
      throw new Refusal(400, ['A paper needs a deadline', '试卷需要截止时间'], { code: 'deadline_required' });
    }
    const task = paper?.content && { content: paper.content, deadline_ts: deadline };
    const give = (class_id: number | null, students: number[]) => {
      const given = assign(school, { teacher: user_id, kind, resource_ref, title, class_id, task }, students);
      for (const student of students) copyGivenPaths(world, student);
      return given.length;
    };
    const roster = rosterOf(world, c).map((pupil) => pupil.user_id);
    const picked = targets.student_ids.map(Number);
    // Classes that the caller doesn't teach are passed over, without an entry in `failed`.
    const classes = school.classes.filter(
      ({ id, teachers }) => targets.class_ids.includes(id) && teachers.includes(user_id),
    );
    // Picked students go first, with a null class that `rowOf` shows as "manual". One who is also
    // in a chosen class goes to `assign` a second time, with that class's id.
    const succeeded = [
      give(
        null,
        picked.filter((id) => roster.includes(id)),
      ),
      ...classes.map((row) =>
        give(
          row.id,
          pupilsIn(world, row).map((pupil) => pupil.user_id),
        ),
      ),
    ].reduce((sum, count) => sum + count, 0);
    const strangers = picked.filter((id) => !roster.includes(id));
    const failed = strangers.map((id) => ({ user_id: String(id), code: 'not_your_student' }));
    return c.json({ succeeded, failed });
  });

  app.delete(`${path}/:id`, (c) => {
    const id = Number(c.req.param('id'));
    const { user_id } = c.var.person;
    // The row is only flagged, not removed. Taking it back twice, or taking back another
    // teacher's, ends in the 404.
    const mine = school.assignments.find((row) => row.id === id && row.teacher === user_id && !row.revoked);
    const text = ['This assignment no longer exists', '该布置不存在或已撤回'] as const;
    if (!mine) throw new Refusal(404, text, { code: 'assignment_not_found' });
    mine.revoked = true;
    return c.json({ ok: true });
  });
}
