/*
 * Serves conversations over HTTP: listing, reading and deleting them, choosing branches, taking
 * quiz results and handing out files. Routes that name a session go through `findSession`, which
 * looks only among the caller's own, so someone else's session gets the same 404 as one that does
 * not exist. Listing or finding sessions also creates the sample chats on a person's first visit.
 * The socket is added last, on the same app and world.
 */
import { z } from 'zod';

import { addQuestion, questionBankOf } from '../questions';
import { inLanguage, readBody, Refusal, type App, type Call } from '../requests';
import type { World } from '../world';
import { welcomeWithChats } from './samples';
import { addMessage, quizRecord, runningTurn, type ChatSession } from './sessions';
import { addChatSocket } from './socket';

const quizResults = z.object({
  turn_id: z.string(),
  answers: z.array(
    z.object({
      question_id: z.string(),
      question: z.string(),
      question_type: z.string(),
      options: z.record(z.string(), z.string()).optional(),
      user_answer: z.string(),
      correct_answer: z.string(),
      explanation: z.string(),
      is_correct: z.boolean(),
    }),
  ),
});
/**
 * Picks the frames that posed a quiz question out of a turn's events; zod drops the other fields.
 */
const posed = z.object({ qa_pair: z.object({ question_id: z.string(), difficulty: z.string() }) });
/**
 * Keys are the ids of parent messages as text, "null" for the start of the chat; values are the
 * ids of the chosen children.
 */
const branchSelection = z.object({ selected_branches: z.record(z.string(), z.int().positive()) });

export function addChat(app: App, world: World) {
  const path = '/api/sessions';

  function sessionsOf(c: Call): ChatSession[] {
    // Must come before the filter, or a newcomer's first list would be empty.
    welcomeWithChats(world, c.var.person.user_id, (pair) => inLanguage(c, pair));
    return world.chats.sessions
      .filter(({ owner }) => owner === c.var.person.user_id)
      .sort((one, other) => other.updated_at - one.updated_at);
  }

  function findSession(c: Call): ChatSession {
    const session = sessionsOf(c).find(({ session_id }) => session_id === c.req.param('id'));
    if (!session) throw new Refusal(404, ['This conversation no longer exists', '该对话已不存在']);
    return session;
  }

  app.get(path, (c) => {
    // Values from the query are text, hence `Number` below: adding them unconverted would join
    // "10" and "5" to "105".
    const { limit = 50, offset = 0 } = c.req.query();
    const sessions = sessionsOf(c).map(({ messages, owner, ...session }) => ({
      ...session,
      message_count: messages.length,
    }));
    return c.json({ sessions: sessions.slice(Number(offset), Number(offset) + Number(limit)) });
  });

  app.get(`${path}/:id`, (c) => {
    const session = findSession(c);
    const turn = runningTurn(world, session);
    return c.json({
      ...session,
      message_count: session.messages.length,
      active_turn_id: turn?.id ?? null,
      active_turns: turn ? [{ turn_id: turn.id, last_seq: turn.events.length }] : [],
    });
  });

  app.delete(`${path}/:id`, (c) => {
    const gone = findSession(c);
    world.chats.sessions = world.chats.sessions.filter((session) => session !== gone);
    return c.body(null, 204);
  });

  app.delete(`${path}/:id/messages/:message`, (c) => {
    const session = findSession(c);
    // The answer will be kept under a message chosen when its turn began, so messages must stay
    // until the turn is over.
    if (runningTurn(world, session))
      throw new Refusal(409, ['This reply is still being written', '回复仍在生成']);
    // An id that is not a number becomes NaN, equals no message and ends in the 404 below.
    const named = session.messages.find(({ id }) => id === Number(c.req.param('message')));
    if (!named) throw new Refusal(404, ['This message no longer exists', '该消息已不存在']);
    const question = named.role === 'user' ? named.id : named.parent_message_id;
    const pair = session.messages.filter(({ id }) => id === question || id === named.id);
    // Messages are kept oldest first, so where an answer is named, the first of the pair is its
    // question.
    const above = pair[0]?.parent_message_id ?? null;
    session.messages = session.messages.filter((message) => !pair.includes(message));
    // What followed a removed message moves up, or the shown branch would break off there. With 1,
    // 2 under 1, and 3 under 2, deleting answer 2 removes 1 and 2 and puts 3 at the start.
    for (const message of session.messages) {
      if (pair.some(({ id }) => id === message.parent_message_id)) message.parent_message_id = above;
    }
    return c.body(null, 204);
  });

  app.put(`${path}/:id/branch-selection`, async (c) => {
    const { selected_branches } = await readBody(c, branchSelection);
    // The sent choices replace the kept ones whole; a fork left out shows its newest message
    // again.
    findSession(c).preferences.selected_branches = selected_branches;
    return c.json({ ok: true });
  });

  app.post(`${path}/:id/quiz-results`, async (c) => {
    const session = findSession(c);
    const { turn_id, answers } = await readBody(c, quizResults);
    // Gives lines such as "1. [q1] 2 + 2? -> Answered: 5 (Incorrect, correct: 4)".
    const lines = answers.map(({ question_id, question, user_answer, is_correct, correct_answer }, index) => {
      const verdict = is_correct ? 'Correct' : `Incorrect, correct: ${correct_answer}`;
      return `${index + 1}. [${question_id}] ${question} -> Answered: ${user_answer} (${verdict})`;
    });
    // `quizRecord` has to open the message, as `lastQuestion` skips such messages by their
    // beginning.
    addMessage(world, session, { role: 'user', content: [quizRecord, ...lines].join('\n') });
    const { session_id, title } = session;
    const turn = world.chats.turns.get(turn_id);
    // Stays undefined for an unknown turn; the entries are then saved without a difficulty.
    const asked = turn?.events.flatMap(({ metadata }) => posed.safeParse(metadata).data?.qa_pair ?? []);
    for (const { options = {}, ...answer } of answers) {
      const question = asked?.find(({ question_id }) => question_id === answer.question_id);
      // Later spreads win, so the posed question adds its difficulty and the sent answer decides
      // the rest.
      const entry = { ...question, ...answer, options, session_id, session_title: title, turn_id };
      addQuestion(questionBankOf(c, world), entry);
    }
    return c.json({ ok: true });
  });

  /** Files that came with questions are kept, and answered to whoever sent them. */
  app.get('/api/chat-files/:id/:name', (c) => {
    const file = world.chats.files.get(c.req.param('id'));
    // A missing file has no owner, so it fails the same test as a file of someone else.
    if (file?.owner !== c.var.person.user_id) throw new Refusal(404, ['No such file', '没有该文件']);
    return new Response(file.content, { headers: { 'Content-Type': file.type } });
  });

  addChatSocket(app, world);
}
