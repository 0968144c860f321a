/*
 * Answers each message on a socket with a started frame, two pieces of text and a done frame. No
 * state is kept between messages.
 */
import { upgradeWebSocket } from '@hono/node-server';
import { z } from 'zod';

import type { App } from './requests';

const judged = z.object({
  question: z.string(),
  user_answer: z.string(),
  correct_answer: z.string(),
  language: z.enum(['en', 'zh']),
});

/** Judges a free answer in a few words. "Break off" as an answer is judged by half. */
export function addJudge(app: App) {
  app.get(
    '/ws/questions/judge',
    upgradeWebSocket(() => ({
      onMessage({ data }, socket) {
        // Parses twice, first the JSON and then its shape; either throws before a frame is sent.
        const { user_answer, correct_answer, language } = judged.parse(JSON.parse(String(data)));
        const tell = (frame: object) => socket.send(JSON.stringify(frame));
        tell({ type: 'started' });
        tell({ type: 'text', content: language === 'en' ? 'You are on the right way. ' : '思路是对的。' });
        // Closes after the first text, so the client sees a judgement without its done frame.
        if (user_answer === 'break off') return socket.close();
        tell({ type: 'text', content: `${language === 'en' ? 'Compare' : '请对照'}: ${correct_answer}` });
        tell({ type: 'done' });
      },
    })),
  );
}
