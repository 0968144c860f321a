import { inLanguage, nowSeconds, type App, type Call } from '../requests';
import type { World } from '../world';
import { outcomeOf } from './paperReports';
import { judgedMarks, plansOf, weakPoints } from './reports';
import { assignmentsOf, findPupil, type Pupil } from './school';

/** What an AI made of a student's last days. */
interface Digest {
  status: 'ok' | 'empty' | 'ai_failed';
  digest: object | null;
  generated_at: number;
}

const writingSeconds = 4;
const freshSeconds = 24 * 3600;

/**
 * What a teacher reads about one student of a class: a digest of the last days, and all papers. Gives the way to read
 * a digest elsewhere.
 */
export function addDigests(app: App, world: World) {
  const path = '/api/teacher/class-kanban/students/:id';
  const digests = new Map<string, Digest>();
  /** When the digest that is being written will be there, in Unix seconds. */
  const writing = new Map<string, number>();

  const daysAsked = (c: Call) => Number(c.req.query('days') ?? 7);
  const keyOf = ({ user_id }: Pupil, days: number) => `${user_id} ${days}`;

  function digestOf(c: Call, pupil: Pupil, days: number) {
    const key = keyOf(pupil, days);
    const ready = writing.get(key);
    if (ready !== undefined && ready <= nowSeconds()) {
      writing.delete(key);
      digests.set(key, { ...write(c, pupil, days), generated_at: ready });
    }
    const known = digests.get(key) ?? sampleOf(c, pupil, days);
    const age_s = known && nowSeconds() - known.generated_at;
    return {
      window_days: days,
      class_id: pupil.class_id,
      status: 'none',
      ...known,
      age_s,
      fresh: age_s !== undefined && age_s < freshSeconds,
      regenerating: writing.has(key),
    };
  }

  app.get(`${path}/summary`, (c) => c.json(digestOf(c, findPupil(world, c), daysAsked(c))));
  app.post(`${path}/summary`, (c) => {
    const pupil = findPupil(world, c);
    const key = keyOf(pupil, daysAsked(c));
    if (!writing.has(key)) writing.set(key, nowSeconds() + writingSeconds);
    return c.json(digestOf(c, pupil, daysAsked(c)));
  });

  /** Whoever learned today has a digest of this morning, whoever learned earlier an old one. */
  function sampleOf(c: Call, pupil: Pupil, days: number): Digest | undefined {
    if (!assignmentsOf(world.school, pupil).length) return undefined;
    const hours = pupil.minutes[0] ? 2 : 50;
    return { ...write(c, pupil, days), generated_at: nowSeconds() - hours * 3600 };
  }

  /** Fails for a student called "AI failed", and finds nothing for one who learned nothing. */
  function write(c: Call, pupil: Pupil, window: number): Omit<Digest, 'generated_at'> {
    if (pupil.real_name === 'AI failed') return { status: 'ai_failed', digest: null };
    const days = pupil.minutes.slice(0, window).filter((minutes) => minutes > 0).length;
    if (!days) return { status: 'empty', digest: null };
    const mastered = plansOf(world, pupil)
      .flatMap(({ modules }) => modules.flatMap(({ kps }) => kps))
      .filter((point) => point.mastered);
    return {
      status: 'ok',
      digest: {
        mastered: mastered.slice(0, 3).map(({ name }) => name),
        stuck: weakPoints(judgedMarks(world, pupil))
          .slice(0, 3)
          .map(({ label }) => label),
        pace: inLanguage(c, [
          `Learned on ${days} days, mostly in the evening`,
          `有 ${days} 天在学习，多在晚上`,
        ]),
        subjects: [inLanguage(c, ['Maths', '数学'])],
      },
    };
  }

  app.get(`${path}/exams`, (c) => {
    const pupil = findPupil(world, c);
    const { assignments } = world.school;
    return c.json({
      student_user_id: String(pupil.user_id),
      class_id: pupil.class_id,
      rows: assignmentsOf(world.school, pupil).flatMap(({ id, resource_ref, title, class_id, task }) => {
        if (!task) return [];
        const outcome = outcomeOf(task);
        // Of the same class, as far as they have their marks.
        const others = assignments
          .filter((row) => row.resource_ref === resource_ref && row.id !== id)
          .filter((row) => class_id !== null && row.class_id === class_id)
          .flatMap((row) => (row.task && outcomeOf(row.task).pct) ?? []);
        const { pct } = outcome;
        const beaten = others.filter((other) => pct !== null && other < pct).length;
        return {
          assignment_id: id,
          paper_id: resource_ref,
          title,
          deadline_ts: task.deadline_ts,
          ...outcome,
          graded_at: pct === null ? null : task.marked_at,
          class_avg: pct === null ? null : meanOf([pct, ...others]),
          beat_pct: pct === null || !others.length ? null : Math.round((100 * beaten) / others.length),
        };
      }),
    });
  });
  return digestOf;
}

const meanOf = (numbers: number[]) => Math.round(numbers.reduce((sum, one) => sum + one, 0) / numbers.length);
