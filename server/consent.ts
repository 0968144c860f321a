/*
 * Stores the consent events that clients post, with the id of whoever asks. It goes through
 * whoAsks and accepts that nobody is found, since consent may come before signing in.
 */
import { z } from 'zod';

import { whoAsks } from './auth';
import { readBody, type App } from './requests';
import type { World } from './world';

const eventShape = z.object({
  consent_type: z.string(),
  policy_version: z.string().nullable(),
  install_id: z.string(),
});

export type ConsentEvent = z.infer<typeof eventShape> & {
  /** Missing when nobody was signed in yet. */
  user_id?: number;
};

export function addConsent(app: App, world: World) {
  app.post('/api/consent/events', async (c) => {
    const event = await readBody(c, eventShape);
    world.consentEvents.push({ ...event, user_id: whoAsks(c, world)?.user_id });
    return c.json({ ok: true });
  });
}
