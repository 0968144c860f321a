/*
 * Plays one answer from question to kept message. `playTurn` registers a turn, picks the script
 * and gives it a tutor, whose methods send frames through that turn. The tutor's `say` and
 * `keepAnswer` share the array `said`: one fills it piece by piece, the other joins it into the
 * message. The script ends by returning, by TurnFailed or by Stopped, and each has its own ending
 * here.
 */
import { lessonOf } from '../learning';
import { placesIn } from '../reading';
import type { TextPair } from '../requests';
import type { World } from '../world';
import { findScript } from './answers';
import { TurnFailed, type Question, type Tutor } from './script';
import { addMessage, newId, type Attachment, type ChatSession } from './sessions';
import { Stopped, Turn, type Follower, type Reply } from './turns';

interface Asked {
  session: ChatSession;
  question: Question;
  /** The message that the answer follows. */
  under: number | null;
  isEnglish: boolean;
}

/** Plays the script for a question as a turn of its own, and keeps the answer with the conversation. */
export async function playTurn(world: World, follower: Follower, asked: Asked): Promise<void> {
  const { session, question, under } = asked;
  const turn = new Turn(`turn-${newId(world)}`, session.session_id);
  const inLanguage = ([en, zh]: TextPair) => (asked.isEnglish ? en : zh);
  const said: string[] = [];
  const script = findScript(question);
  // A function, so that it reads `said` and the events when the turn ends and not now, while both
  // are empty.
  const keepAnswer = () =>
    addMessage(world, session, {
      role: 'assistant',
      content: said.join(''),
      parent_message_id: under,
      capability: script.capability ?? question.capability,
      events: turn.events.filter(({ type }) => !type.startsWith('session')),
      attachments: filesOf(turn),
    });

  world.chats.turns.set(turn.id, turn);
  // Follows before the first frame is told, so the follower hears the turn from its start.
  turn.follow(follower);
  turn.tell({ type: 'session' });
  try {
    // Only a chat without a title gets one: the first 40 characters of the question, or a fixed
    // title where a photo came without words.
    session.title ||= question.content.slice(0, 40) || inLanguage(['Photo question', '拍照提问']);
    turn.tell({ type: 'session_meta', metadata: { title: session.title } });
    await script.play(tutorOf(world, turn, asked, said, inLanguage));
    // Switched off before `done` goes out, so whoever asks for the session on hearing it finds no
    // active turn. The answer is also stored by then, since its id is part of that frame.
    turn.isRunning = false;
    turn.tell({ type: 'done', metadata: { assistant_message_id: keepAnswer().id } });
  } catch (error) {
    turn.isRunning = false;
    // A stopped turn gets neither a `done` frame nor a kept answer here.
    if (error instanceof Stopped) return;
    if (!(error instanceof TurnFailed)) throw error;
    // A failure before the first word leaves no empty answer behind.
    if (said.length > 0) keepAnswer();
    turn.tell({ type: 'error', content: inLanguage(error.text), metadata: { error_code: error.code } });
  }
}

function tutorOf(
  world: World,
  turn: Turn,
  { question, session }: Asked,
  said: string[],
  inLanguage: Tutor['inLanguage'],
): Tutor {
  async function pause(ms: number) {
    // `unref` lets the process exit without waiting for this timer.
    await new Promise((resolve) => setTimeout(resolve, ms).unref());
    if (turn.isStopped) throw new Stopped();
  }

  return {
    question,
    inLanguage,
    pause,
    tell: (frame) => turn.tell(frame),
    lesson: () => lessonOf(world, session, inLanguage),
    places: () => placesIn(world, session.owner, question.command.reading_material_id),
    dropConnections: () => turn.dropFollowers(),

    async say(text) {
      const metadata = { call_id: 'answer', call_kind: 'llm_final_response' };
      // Cuts into pieces of up to 12 characters, line breaks included; the `u` flag keeps
      // surrogate pairs whole. "A derivative tells how fast a function" has 38 characters and
      // gives four pieces. An empty text matches nothing and says nothing.
      for (const content of inLanguage(text).match(/[^]{1,12}/gu) ?? []) {
        turn.tell({ type: 'content', stage: 'writing', content, metadata });
        // Noted before the pause, which may throw, so `said` holds what was told.
        said.push(content);
        await pause(world.chats.paceMs);
      }
    },

    async ask(questionnaire) {
      const tool_call_id = `call-${newId(world)}`;
      const tool_metadata = { ask_user: questionnaire };
      turn.tell({ type: 'tool_result', metadata: { tool_call_id, tool_metadata } });
      // The script waits here until someone calls `turn.onReply` with the reply. It is set in the
      // same step as the frame above, so no reply can come in between.
      const reply = await new Promise<Reply>((resolve) => (turn.onReply = resolve));
      turn.onReply = undefined;
      const resolution = {
        ask_user_resolved: true,
        ask_user_tool_call_id: tool_call_id,
        answers: reply.answers,
        reply_preview: reply.text,
      };
      turn.tell({ type: 'progress', metadata: resolution });
      return reply;
    },
  };
}

const filesOf = (turn: Turn): Attachment[] =>
  turn.events.flatMap(({ metadata }) => metadata?.sources ?? []).filter(({ type }) => type === 'artifact');
