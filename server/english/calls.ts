/*
 * Plays the tutor's side of a spoken English call over a WebSocket. Binary messages are the
 * learner's sound and go to listen; text messages are commands, of which start opens the call and
 * stop ends it and hands it to keep. listen and speak take turns through the timer, which is set
 * as long as the tutor speaks and makes listen ignore what comes in. Transcript, replies and
 * scores are fixed, whatever the learner says.
 */
import { upgradeWebSocket } from '@hono/node-server';
import { z } from 'zod';

import { callSound } from '../../modules/english-audio/format';
import type { Person } from '../people';
import { nowSeconds, type App } from '../requests';
import { hum } from '../voice';
import { scenes } from './scenes';

/** A call as its learner finds it again. */
export interface PastCall {
  id: number;
  card_title: string;
  mode: string;
  started_at: number;
  seconds: number;
  display_total: number | null;
  reuse: { word: string; ok: boolean }[];
}

const frame = z.discriminatedUnion('type', [
  z.object({
    type: z.literal('start'),
    mode: z.enum(['live', 'exam']),
    level: z.string().min(1),
    card_id: z.int().optional(),
  }),
  z.object({ type: z.literal('control'), action: z.enum(['stop', 'interrupt', 'ptt_end']) }),
  z.object({ type: z.literal('mute'), on: z.boolean() }),
  z.object({ type: z.literal('native_stats'), stats: z.unknown() }),
]);

const greeting = 'Hello! Nice to hear you. What have you been doing today?';
const replies = ['That sounds good. Tell me more about it, please.', 'I see! And what happened then?'];
const said = ['I was at school, and then I played football.', 'We won, and I was very happy.'];
const scores = { grammar_accuracy: 3.6, vocabulary_range: 3.2, intelligibility: 4.4, fluency: 4.1 };

/** Pieces of a tenth of a second leave somewhat faster than they are heard. */
const bytesPerPiece = callSound.samplesPerSecond / 5;
/**
 * Milliseconds between pieces: 100 ms of sound leave every 80, so ten seconds of speech are sent
 * in about eight.
 */
const pace = 80;

let lastCall = 1000;

/**
 * Listens and speaks: a loud sound followed by a short silence counts as something said, whatever it was. A call about
 * the level "busy" finds no tutor.
 */
export function addCalls(app: App, keep: (person: Person, call: PastCall) => void) {
  app.get(
    '/ws/english/speaking',
    upgradeWebSocket((c) => {
      const { person } = c.var;
      let call: PastCall | undefined;
      let turns = 0;
      let quietChunks = 0;
      let hasSpoken = false;
      let timer: NodeJS.Timeout | undefined;

      return {
        onMessage({ data }, socket) {
          const tell = (event: object) => socket.send(JSON.stringify(event));

          function speak(text: string) {
            const sound = Buffer.from(hum(text)).subarray(44);
            const words = text.split(/(?<= )/);
            let piece = 0;
            const pieces = Math.ceil(sound.length / bytesPerPiece);
            // Rounded up, so the words run out no later than the sound: six words over four pieces
            // go two at a time, and the fourth piece has no text.
            const perPiece = Math.ceil(words.length / pieces);
            timer = setInterval(() => {
              const part = words.slice(piece * perPiece, (piece + 1) * perPiece).join('');
              if (part) tell({ type: 'ai_partial', text: part });
              socket.send(
                Uint8Array.from(sound.subarray(piece * bytesPerPiece, (piece + 1) * bytesPerPiece)),
              );
              piece += 1;
              if (piece >= pieces) finish(text);
            }, pace);
          }

          // quietChunks can stay as it is, since the loud chunk that sets hasSpoken again also
          // sets it to 0.
          function finish(text: string) {
            clearInterval(timer);
            timer = undefined;
            hasSpoken = false;
            tell({ type: 'ai_done', text });
          }

          function listen(sound: ArrayBuffer) {
            if (timer) return;
            const loud = new Int16Array(sound).some((sample) => Math.abs(sample) > 1500);
            // The fifth quiet chunk in a row after a loud one ends the learner's turn; a loud one
            // in between starts the count again.
            quietChunks = loud ? 0 : quietChunks + 1;
            hasSpoken ||= loud;
            if (!hasSpoken || quietChunks < 5) return;
            hasSpoken = false;
            tell({ type: 'task_point_done', index: turns });
            tell({ type: 'user_done', text: said[turns % said.length] });
            tell({ type: 'assessment', scores });
            speak(replies[turns % replies.length] ?? '');
            turns += 1;
          }

          // The copy has a buffer of its own. A small Buffer may sit in Node's shared pool, whose
          // whole memory Int16Array would otherwise read.
          if (typeof data !== 'string')
            return listen(Uint8Array.from(Buffer.from(data as ArrayBuffer)).buffer);
          const told = frame.parse(JSON.parse(data));
          if (told.type === 'start') {
            // Returns before call is set, so a stop after a first start like this has nothing to
            // keep.
            if (told.level === 'busy') return tell({ type: 'error', code: 'upstream_unavailable' });
            const card = scenes.find(({ id }) => id === told.card_id);
            lastCall += 1;
            call = {
              id: lastCall,
              card_title: card?.title ?? '',
              mode: told.mode,
              started_at: nowSeconds(),
              seconds: 0,
              display_total: null,
              reuse: [{ word: 'journey', ok: true }],
            };
            tell({ type: 'session_started', session_id: call.id });
            speak(greeting);
          }
          if (told.type !== 'control') return;
          if (told.action === 'interrupt' && timer) finish(greeting);
          if (told.action === 'stop') {
            clearInterval(timer);
            // Calls are kept here alone: one whose connection just closes is not.
            if (call) keep(person, { ...call, seconds: nowSeconds() - call.started_at });
            // Without a finished turn, scores is undefined and JSON leaves it out.
            tell({ type: 'session_ended', scores: turns > 0 ? scores : undefined });
            socket.close();
          }
        },
        onClose: () => clearInterval(timer),
      };
    }),
  );
}
