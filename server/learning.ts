import { z } from 'zod';

import { inLanguage, readBody, Refusal, type App } from './requests';
import type { World } from './world';

export interface LearningPath {
  path_id: string;
  name: string;
  metadata: { emoji: string; goal?: string; status?: 'archived' };
  map: {
    modules: PathModule[];
    counts: { mastered: number; learning: number; new: number; total: number };
  };
  reviews: { id: string; due: boolean; knowledge_point_name: string }[];
  session_count: number;
  updated_at: number;
  path_revision: number;
}

interface PathModule {
  id: string;
  name: string;
  total: number;
  mastered: number;
  knowledge_points: { id: string; name: string; mastery: number; status: string }[];
}

/** A path without an outline. */
export const newPath = (path_id: string, name: string): LearningPath => ({
  path_id,
  name,
  metadata: { emoji: '🎓' },
  map: { modules: [], counts: { mastered: 0, learning: 0, new: 0, total: 0 } },
  reviews: [],
  session_count: 0,
  updated_at: Math.floor(Date.now() / 1000),
  path_revision: 1,
});

/** A module whose knowledge points have this much mastery, from 0 to 1. */
export function newModule(id: string, name: string, points: Record<string, number>): PathModule {
  const knowledge_points = Object.entries(points).map(([name, mastery], index) => ({
    id: `${id}-${index + 1}`,
    name,
    mastery,
    status: mastery >= 0.9 ? 'mastered' : mastery > 0 ? 'learning' : 'new',
  }));
  const mastered = knowledge_points.filter(({ status }) => status === 'mastered').length;
  return { id, name, total: knowledge_points.length, mastered, knowledge_points };
}

export function addLearning(app: App, world: World) {
  app.get('/api/mastery-paths/topics', (c) => {
    const paths = world.paths.get(c.var.person.user_id) ?? [];
    const all = c.req.query('status') === 'all';
    return c.json({ topics: paths.filter(({ metadata }) => all || metadata.status !== 'archived') });
  });

  app.get('/api/mastery-paths/topics/:path', (c) => {
    const paths = world.paths.get(c.var.person.user_id) ?? [];
    const found = paths.find(({ path_id }) => path_id === c.req.param('path'));
    if (!found) throw new Refusal(404, ['This learning path no longer exists', '该学习计划已不存在']);
    return c.json(found);
  });

  app.get('/api/mastery-paths/topics/:path/ask-hint', (c) =>
    c.json({
      hint: inLanguage(c, ['Try asking: “Where would I use this?”', '可以试着问：“这个用在哪里？”']),
    }),
  );

  const sessionMode = z.object({ mode: z.enum(['outline', 'study', 'review']) });
  app.put('/api/mastery-paths/topics/:path/sessions/:session/mode', async (c) => {
    const { mode } = await readBody(c, sessionMode);
    const session = world.chats.sessions.find(
      ({ session_id, owner }) => session_id === c.req.param('session') && owner === c.var.person.user_id,
    );
    if (!session) throw new Refusal(404, ['This conversation no longer exists', '该对话已不存在']);
    session.preferences.mastery_session_mode = mode;
    return c.json({ mode });
  });
}
