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

/** One that is running, without a personality. */
export const newBot = (partner_id: string, name: string): Bot => ({
  partner_id,
  name,
  description: '',
  emoji: '',
  color: '',
  running: true,
  can_manage: true,
  last_chat_at: null,
  soul_origin: null,
});

export function addAgents(app: App, world: World) {
  app.get('/api/partners', (c) => c.json({ partners: world.bots.get(c.var.person.user_id) ?? [] }));
}
