import type { MasteryTopic } from './client';

export type TopicGroup = 'hero' | 'in_progress' | 'not_started' | 'completed' | 'archived';

/** How many of a path's knowledge points are mastered, in per cent. */
export const pctOf = ({ map: { counts } }: Pick<MasteryTopic, 'map'>): number =>
  counts.total > 0 ? Math.round((counts.mastered / counts.total) * 100) : 0;

export const dueCountOf = ({ reviews }: Pick<MasteryTopic, 'reviews'>): number =>
  reviews.filter(({ due }) => due).length;

export function filterTopics(topics: readonly MasteryTopic[], query: string): readonly MasteryTopic[] {
  const words = query.trim().toLowerCase();
  if (!words) return topics;
  return topics.filter(({ name, metadata }) =>
    [name, metadata.goal].some((text) => text.toLowerCase().includes(words)),
  );
}

/** The two to go on with, due reviews first, and all others by how far they are. The newest come first. */
export function groupMasteryTopics(topics: readonly MasteryTopic[]): Record<TopicGroup, MasteryTopic[]> {
  const newest = topics.toSorted((a, b) => b.updated_at - a.updated_at);
  const active = newest.filter(({ metadata }) => metadata.status !== 'archived');
  const open = active.filter((topic) => pctOf(topic) < 100 || dueCountOf(topic) > 0);
  const isDue = (topic: MasteryTopic) => Number(dueCountOf(topic) > 0);
  const hero = open.toSorted((a, b) => isDue(b) - isDue(a)).slice(0, 2);
  const rest = active.filter((topic) => !hero.includes(topic));
  return {
    hero,
    in_progress: rest.filter((topic) => pctOf(topic) > 0 && pctOf(topic) < 100),
    not_started: rest.filter((topic) => pctOf(topic) === 0),
    completed: rest.filter((topic) => pctOf(topic) === 100),
    archived: newest.filter(({ metadata }) => metadata.status === 'archived'),
  };
}
