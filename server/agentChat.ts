import { upgradeWebSocket } from '@hono/node-server';
import { z } from 'zod';

import { findBot, type Bot } from './agents';
import { findScript } from './chat/answers';
import { TurnFailed, type Question } from './chat/script';
import { keepFiles, newId, sentFiles, type Frame } from './chat/sessions';
import { Stopped, type Follower } from './chat/turns';
import { readBody, Refusal, type App, type TextPair } from './requests';
import type { World } from './world';

/** What an agent says to whoever listens, and the answer that it gives now. */
interface Talk {
  listeners: Set<Follower>;
  answer: { events: Frame[]; said: string[]; isStopped: boolean } | null;
}

const message = z.union([
  z.object({ action: z.enum(['attach', 'stop']) }),
  z.object({ content: z.string(), attachments: sentFiles.default([]) }),
]);

/** Ends an answer with a question of the agent's. The person's next message is the reply. */
class Asked extends Error {}

/** An agent answers like the tutor, by the words of a question, but over a socket and a history of its own. */
export function addAgentChat(app: App, world: World) {
  const talks = new Map<Bot, Talk>();

  function talkWith(bot: Bot): Talk {
    const talk = talks.get(bot) ?? { listeners: new Set(), answer: null };
    talks.set(bot, talk);
    return talk;
  }

  app.get('/api/partners/:id/history', (c) => c.json(findBot(c, world).history));

  app.post('/api/partners/:id/messages/delete', async (c) => {
    const { message_id } = await readBody(c, z.object({ message_id: z.string() }));
    const { history } = findBot(c, world);
    const at = history.findIndex(({ id }) => id === message_id);
    if (at < 0) throw new Refusal(404, ['This message no longer exists', '该消息已不存在']);
    const from = history[at - 1]?.role === 'user' ? at - 1 : at;
    history.splice(from, at + 1 - from);
    return c.json({ ok: true });
  });

  app.get(
    '/ws/partners/:id',
    upgradeWebSocket((c) => {
      const bot = findBot(c, world);
      const talk = talkWith(bot);
      let me: Follower;

      function obey(data: unknown) {
        const asked = message.parse(data);
        if (!('action' in asked)) {
          const attachments = keepFiles(world, c.var.person.user_id, asked.attachments);
          bot.history.push({ role: 'user', content: asked.content, attachments });
          tell(talk, { type: 'user_echo', content: asked.content });
          const hasImage = attachments.some(({ type }) => type === 'image');
          const { content } = asked;
          return void answer(bot, { content, capability: '', config: {}, command: {}, hasImage });
        }
        if (asked.action === 'stop') {
          if (talk.answer) talk.answer.isStopped = true;
          return;
        }
        talk.listeners.add(me);
        if (!talk.answer) return;
        me.send({ type: 'resuming' });
        for (const event of talk.answer.events) me.send({ type: 'stream_event', event });
      }

      return {
        onOpen(_, socket) {
          me = {
            send: (frame) => socket.send(JSON.stringify(frame)),
            drop: () => c.env.incoming?.socket.destroy(),
          };
          me.send({ type: 'ready' });
        },
        onMessage: ({ data }) => obey(JSON.parse(String(data))),
        onClose: () => talk.listeners.delete(me),
      };
    }),
  );

  const tell = ({ listeners }: Talk, frame: object) => listeners.forEach((listener) => listener.send(frame));

  async function answer(bot: Bot, question: Question) {
    const talk = talkWith(bot);
    const isEnglish = !/\p{Script=Han}/u.test(question.content);
    const read = ([en, zh]: TextPair) => (isEnglish ? en : zh);
    const { events, said } = (talk.answer = {
      events: [] as Frame[],
      said: [] as string[],
      isStopped: false,
    });
    const isStopped = () => talk.answer?.isStopped;
    const script = findScript(question);

    async function pause(ms: number) {
      await new Promise((resolve) => setTimeout(resolve, ms).unref());
      if (isStopped()) throw new Stopped();
    }
    function event(frame: Frame) {
      events.push(frame);
      tell(talk, { type: 'stream_event', event: frame });
    }
    /** Keeps what was said. */
    function end(...frames: object[]) {
      talk.answer = null;
      const content = said.join('');
      if (content || events.length > 0) {
        bot.history.push({ role: 'assistant', type: 'content', id: `a${newId(world)}`, content, events });
      }
      bot.last_chat_at = Date.now() / 1000;
      for (const frame of frames) tell(talk, frame);
    }

    try {
      if (!bot.running) throw new TurnFailed(['Start this agent first', '请先启动该AI导师']);
      if (script.refusal) throw new TurnFailed(script.refusal.text, script.refusal.code);
      await script.play({
        question,
        inLanguage: read,
        pause,
        tell: event,
        lesson: () => undefined,
        places: () => [],
        dropConnections: () => [...talk.listeners].forEach((listener) => listener.drop()),
        async say(text) {
          const metadata = { call_id: 'answer', call_kind: 'llm_final_response' };
          for (const content of read(text).match(/[^]{1,12}/gu) ?? []) {
            event({ type: 'content', stage: 'writing', content, metadata });
            said.push(content);
            await pause(world.chats.paceMs);
          }
        },
        async ask(ask_user) {
          const metadata = { tool_call_id: `call-${newId(world)}`, tool_metadata: { ask_user } };
          event({ type: 'tool_result', metadata });
          throw new Asked();
        },
      });
      end({ type: 'content', content: said.join('') }, { type: 'done' });
    } catch (error) {
      if (error instanceof Stopped) return end({ type: 'stopped' });
      if (error instanceof Asked) return end({ type: 'content', content: said.join('') }, { type: 'done' });
      if (!(error instanceof TurnFailed)) throw error;
      end({ type: 'error', content: read(error.text), metadata: { error_code: error.code } });
    }
  }
}
