import type { App } from './requests';
import type { World } from './world';

/** An AI companion that a person made. */
export interface Bot {
  partner_id: string;
  name: string;
  description: string;
  emoji: string;
  color: string;
  running: boolean;
  can_manage: boolean;
  last_chat_at: number | null;
  soul_origin: { type: string; id: string } | null;
}

export function addAgents(app: App, world: World) {
  app.get('/api/partners', (c) => c.json({ partners: world.bots.get(c.var.person.user_id) ?? [] }));
}
