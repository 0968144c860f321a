import type { App } from './requests';
import type { World } from './world';

export interface CheckUp {
  id: string;
  subject: string;
  grade: string;
  stage: string;
  created_at: number;
  rating?: string;
  score?: number;
  total?: number;
  mastery_path_id?: string;
}

export function addAssessment(app: App, world: World) {
  app.get('/api/ai-assessment/sessions', (c) =>
    c.json({ sessions: world.checkUps.get(c.var.person.user_id) ?? [] }),
  );
}
