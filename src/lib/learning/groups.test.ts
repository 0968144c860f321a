/*
 * Builds topics with the server's own path helpers and checks how they are grouped, ordered and
 * searched.
 */
import { newModule, newPath, recount } from '../../../server/learning';
import { toTopic } from './client';
import { dueCountOf, filterTopics, groupMasteryTopics } from './groups';

/** A path of 300 points, or of none. */
function topic(id: string, { mastered = 0, due = false, archived = false, at = 0, goal = '' }) {
  // With 300 points the rounding shows: 1 mastered is 0.33 and gives 0 per cent, 299 are 99.67 and
  // give 100.
  const path = newPath(id, id);
  const points = Array.from({ length: 300 }, (_, index): [string, number] => [
    `${index}`,
    Number(index < mastered),
  ]);
  if (mastered > 0) path.map.modules = [newModule('m', 'M', Object.fromEntries(points))];
  // Comes after the modules are set, since the percentage is worked out from the counts.
  recount(path);
  path.metadata = { emoji: '', goal, status: archived ? 'archived' : undefined };
  path.reviews = due ? [{ id: 'r', due, knowledge_point_name: '' }] : [];
  return toTopic({ ...path, updated_at: at });
}

// "done-due" is at 100 per cent but still open because of its review. "due" is newer and goes
// before it. "nearly" rounds to 100, so it is completed and can't stand out.
test('two paths stand out, due reviews first; the others go by how far they are, the newest first', () => {
  const topics = [
    topic('done-due', { mastered: 300, due: true, at: 1 }),
    topic('begun', { mastered: 100, at: 5 }),
    topic('due', { mastered: 100, due: true, at: 2 }),
    topic('hardly', { mastered: 1, at: 4 }),
    topic('nearly', { mastered: 299, at: 3 }),
    topic('empty', { at: 6 }),
    topic('old-due', { mastered: 5, due: true, archived: true, at: 9 }),
  ];
  const groups = Object.entries(groupMasteryTopics(topics));
  expect(Object.fromEntries(groups.map(([name, found]) => [name, found.map(({ name }) => name)]))).toEqual({
    hero: ['due', 'done-due'],
    in_progress: ['begun'],
    not_started: ['empty', 'hardly'],
    completed: ['nearly'],
    archived: ['old-due'],
  });
  // Archived paths still count their due reviews.
  expect(topics.map(dueCountOf)).toEqual([1, 0, 1, 0, 0, 0, 1]);
});

test('a search looks at names and goals', () => {
  const topics = [topic('Fractions', {}), topic('Maths', { goal: 'Add fractions' }), topic('Poems', {})];
  expect(filterTopics(topics, ' FRAC ')).toHaveLength(2);
  expect(filterTopics(topics, '  ')).toHaveLength(3);
});
