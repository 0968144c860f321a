/*
 * Takes reports and feedback and appends them to lists in the shared `world`. The report handler
 * also accepts senders without a session but limits how many arrive in ten minutes, while feedback
 * needs a signed-in person.
 */
import { z } from 'zod';

import { whoAsks } from './auth';
import { readBody, Refusal, type App } from './requests';
import type { World } from './world';

const words = z.string().min(5).max(5000);
const contact = z.string().max(256).nullable();

const reportShape = z.object({
  category: z.string(),
  target_type: z.enum(['content', 'account', 'other']),
  target_ref: z.string().max(512).nullable(),
  description: words,
  contact,
  /** Pictures in base64, a megabyte each. */
  evidence: z.array(z.base64().max(1_398_104)).max(3),
});

const feedbackShape = z.object({
  category: z.string(),
  content: words,
  contact,
  platform: z.literal('mobile'),
  app_version: z.string().nullable(),
});

export type Report = z.infer<typeof reportShape> & {
  report_id: string;
  sent_at: number;
  /**
   * Missing when nobody was signed in.
   */
  user_id?: number;
};
export type Feedback = z.infer<typeof feedbackShape> & { user_id: number };

const reportsAtOnce = 5;
/**
 * In milliseconds, to match `Date.now()`.
 */
const tenMinutes = 600_000;

export function addSupport(app: App, world: World) {
  app.post('/api/reports', async (c) => {
    const report = await readBody(c, reportShape);
    const now = Date.now();
    // A sliding window over the reports of all senders together: with five in the last ten
    // minutes, the sixth is refused.
    const recent = world.reports.filter(({ sent_at }) => sent_at > now - tenMinutes);
    if (recent.length >= reportsAtOnce) {
      throw new Refusal(429, ['Wait ten minutes before the next report', '请十分钟后再提交举报']);
    }
    // Numbered from the length of the list, starting at rpt_0001, so ids stay unique only while no
    // report is removed.
    const report_id = `rpt_${String(world.reports.length + 1).padStart(4, '0')}`;
    world.reports.push({ ...report, report_id, sent_at: now, user_id: whoAsks(c, world)?.user_id });
    return c.json({ report_id, sla_days: 7 });
  });

  app.post('/api/feedback', async (c) => {
    // Asked before the body is read, so a caller without a session gets 401 even for a malformed
    // body.
    const person = whoAsks(c, world);
    if (!person) throw new Refusal(401, ['Please sign in', '请先登录']);
    world.feedback.push({ ...(await readBody(c, feedbackShape)), user_id: person.user_id });
    return c.json({ ok: true });
  });
}
