/*
 * Answers the commands that one person sends over a WebSocket at /ws. Each connection gets its own
 * follower, the way back to the client, and its own obey function, which checks a message and
 * hands it to start, regenerate or the turn it names. A new question may be taken over by a job;
 * otherwise its script, a lost session, a turn still running or knowledge bases not yet mounted
 * can each refuse it before anything is played. Turns outlive their connection, so a client that
 * comes back asks for the events after the last one it has.
 */
import { upgradeWebSocket } from '@hono/node-server';
import { z } from 'zod';

import { findJob, startJob } from '../jobs';
import type { Person } from '../people';
import type { App } from '../requests';
import type { World } from '../world';
import { findScript } from './answers';
import { playTurn } from './play';
import type { Question } from './script';
import {
  addMessage,
  createSession,
  keepFiles,
  lastQuestion,
  lastShown,
  runningTurn,
  sentFiles,
  type ChatSession,
} from './sessions';
import type { Follower, Turn } from './turns';

const startTurn = z.looseObject({
  type: z.literal('start_turn'),
  content: z.string(),
  capability: z.string(),
  session_id: z.string().nullable(),
  parent_message_id: z.int().positive().nullable().optional(),
  knowledge_bases: z.array(z.string()).default([]),
  attachments: sentFiles.default([]),
  language: z.string(),
  config: z.record(z.string(), z.unknown()).default({}),
  mastery_path_id: z.string().optional(),
  mastery_session_mode: z.string().optional(),
  persist_user_message: z.boolean().default(true),
});
const command = z.discriminatedUnion('type', [
  startTurn,
  z.object({ type: z.literal('regenerate'), session_id: z.string() }),
  z.object({ type: z.literal('cancel_turn'), turn_id: z.string(), command_id: z.string() }),
  z.object({ type: z.literal('resume_from'), turn_id: z.string(), seq: z.int() }),
  z.object({ type: z.literal('subscribe_turn'), turn_id: z.string(), after_seq: z.int() }),
  z.object({
    type: z.literal('submit_user_reply'),
    turn_id: z.string(),
    command_id: z.string(),
    text: z.string().default(''),
    answers: z.array(z.object({ questionId: z.string(), text: z.string() })).default([]),
  }),
  z.object({ type: z.literal('ping') }),
]);
type Start = z.infer<typeof startTurn>;

export function addChatSocket(app: App, world: World) {
  app.get(
    '/ws',
    upgradeWebSocket((c) => {
      let follower: Follower;
      let obey: (message: unknown) => void;
      return {
        onOpen(_, socket) {
          follower = {
            send: (frame) => socket.send(JSON.stringify(frame)),
            drop: () => c.env.incoming.socket.destroy(),
          };
          obey = servantOf(world, c.var.person, follower);
        },
        onMessage: ({ data }) => obey(JSON.parse(String(data))),
        // Leaving a turn that this connection did not follow does nothing, so all can be asked.
        // The turns themselves run on and keep their events.
        onClose: () => world.chats.turns.forEach((turn) => turn.leave(follower)),
      };
    }),
  );
}

/** Does what one connection of one person asks for. */
function servantOf(world: World, person: Person, follower: Follower) {
  const refuse = (error_code: string, message: string, more = {}) =>
    follower.send({ type: 'protocol_error', error_code, message, ...more });

  const findSession = (id: string) =>
    world.chats.sessions.find(({ session_id, owner }) => session_id === id && owner === person.user_id);

  // A turn of someone else's session is passed over like an unknown one, and the id is then looked
  // for among the person's jobs.
  function findTurn(id: string): Turn | undefined {
    const turn = world.chats.turns.get(id);
    return turn && findSession(turn.sessionId) ? turn : findJob(world, person.user_id, id);
  }

  function start(asked: Start) {
    const isEnglish = asked.language.startsWith('en');
    const job = startJob(world, follower, asked.capability, {
      owner: person.user_id,
      content: asked.content,
      config: asked.config,
      isEnglish,
      hasFiles: asked.attachments.length > 0,
    });
    if (job) return job;
    const question = toQuestion(asked);
    const { session_id } = asked;
    // The script is asked before createSession runs, so a question that it refuses opens no
    // session.
    const { refusal } = findScript(question);
    if (refusal) return refuse(refusal.code, refusal.text[isEnglish ? 0 : 1], { session_id });

    const session = session_id ? findSession(session_id) : createSession(world, person.user_id);
    if (!session) return refuse('session_not_found', 'This conversation no longer exists', { session_id });
    if (runningTurn(world, session)) return refuse('turn_running', 'The tutor is answering', { session_id });
    const kb_refs = basesToMount(session, asked.knowledge_bases);
    // The id sent back is the session's own, not the one asked with, which may be null. Mounts
    // count for one session, so the client needs it to add the bases and ask again.
    if (kb_refs.length > 0) {
      const text = isEnglish ? 'Add these knowledge bases first' : '请先添加这些知识库';
      return refuse('kb_mount_required', text, { session_id: session.session_id, metadata: { kb_refs } });
    }

    const { capability, mastery_path_id, mastery_session_mode } = asked;
    // The first capability stays with the session, while the preferences follow the latest
    // question. A path or mode that is missing spreads nothing, so the earlier one stays.
    session.capability ||= capability;
    session.preferences = {
      ...session.preferences,
      capability,
      ...(mastery_path_id && { mastery_path_id }),
      ...(mastery_session_mode && { mastery_session_mode }),
    };
    const parent_message_id = asked.parent_message_id;
    // The answer hangs under the stored question. When the question is not to be stored, it hangs
    // under the given parent, else under the last shown message, else under null.
    const under = asked.persist_user_message
      ? addMessage(world, session, {
          role: 'user',
          content: asked.content,
          parent_message_id,
          attachments: keepFiles(world, person.user_id, asked.attachments),
        }).id
      : (parent_message_id ?? lastShown(session)?.id ?? null);
    return playTurn(world, follower, { session, question, under, isEnglish });
  }

  // Plays the last question again under the same message, so no second copy of it is added. The
  // command carries no language: a single Chinese character in the question, as in “解 x+1=2”,
  // turns isEnglish off.
  function regenerate(session_id: string) {
    const session = findSession(session_id);
    const asked = session && lastQuestion(session);
    if (!session || !asked) return refuse('nothing_to_regenerate', 'There is no question', { session_id });
    if (runningTurn(world, session)) return refuse('turn_running', 'The tutor is answering', { session_id });
    const hasImage = asked.attachments.some(({ type }) => type === 'image');
    return playTurn(world, follower, {
      session,
      question: { ...asked, config: {}, command: {}, hasImage },
      under: asked.id,
      isEnglish: !/\p{Script=Han}/u.test(asked.content),
    });
  }

  // Public bases of other people that this session has not mounted. Own bases, private ones and
  // unknown ids are left out without a word.
  const basesToMount = ({ session_id }: ChatSession, refs: string[]) =>
    world.knowledgeBases
      .filter(({ id, owner, is_public }) => refs.includes(id) && is_public && owner !== person.user_id)
      .filter(({ id }) => !world.mounts.some((mount) => mount.id === id && mount.scope_id === session_id))
      .map(({ id, name, creator }) => ({ ref: id, name, creator_display_name: creator }));

  return function obey(message: unknown) {
    // A malformed command gives no data and so falls to the default case.
    const { data: asked } = command.safeParse(message);
    switch (asked?.type) {
      case 'start_turn':
        return start(asked);
      case 'regenerate':
        return regenerate(asked.session_id);
      case 'resume_from':
        // Events are numbered from 1, so the last number seen is also the index to go on from: seq
        // 3 gives the events from 4 on. An unknown turn gets no reply.
        return findTurn(asked.turn_id)?.follow(follower, asked.seq);
      case 'subscribe_turn':
        return findTurn(asked.turn_id)?.follow(follower, asked.after_seq);
      case 'cancel_turn':
        return findTurn(asked.turn_id)?.stop();
      case 'submit_user_reply': {
        const onReply = findTurn(asked.turn_id)?.onReply;
        if (!onReply) return refuse('invalid_command', 'This question is no longer open');
        const { type: command_type, command_id, text, answers } = asked;
        // The acknowledgement goes first, so that it is sent ahead of whatever the reply makes the
        // tutor tell.
        follower.send({ type: 'command_ack', command_type, command_id, accepted: true });
        return onReply({ text, answers });
      }
      case 'ping':
        return follower.send({ type: 'pong' });
      default:
        return refuse('invalid_command', 'This command is not understood');
    }
  };
}

const toQuestion = (start: Start): Question => ({
  content: start.content,
  capability: start.capability,
  config: start.config,
  command: start,
  hasImage: start.attachments.some(({ type }) => type === 'image'),
});
