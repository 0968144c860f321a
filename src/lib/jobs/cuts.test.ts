/*
 * Plays a whole exam job again and again against a test server whose connection breaks at a chosen
 * frame. playWithCuts first learns how many frames a story takes, then repeats it for every
 * direction, kind of cut and position, and collects the cuts after which the story ended wrongly.
 * An empty list is success.
 */
import { examJob } from '@/lib/exams/job';
import { pause } from '@/lib/follow';

import { breakingLine, type Break } from '../../../server/breakingLine';
import { createJob } from './run';

/** Has papers made with the line cut at every frame in turn. */

jest.mock('@/lib/session', () => ({ refresh: jest.fn(), onUserChange: jest.fn() }));

const line = breakingLine('13800000001');

type Job = ReturnType<typeof createJob>;
const order = { content: 'slow equations', language: 'en', config: { num_questions: 2 } };

/** Gives where it went wrong: one cut after the other at each frame that the story needs. */
async function playWithCuts(play: (job: Job) => Promise<boolean>): Promise<Break[]> {
  const faults: Break[] = [];
  async function run(next: Break) {
    line.breakAt(next);
    const job = createJob(examJob);
    if (!(await play(job))) faults.push(next);
    job.close();
    return line.counts();
  }
  // This run supplies the counts that bound the loops. With 2 frames out and 5 in, 3 * (2 + 5) =
  // 21 more runs follow.
  const counts = await run({ way: 'out', cut: 'last', at: 0 });
  for (const way of ['out', 'in'] as const) {
    for (const cut of ['lost', 'last', 'silent'] as const) {
      for (let at = 1; at <= counts[way]; at++) await run({ way, cut, at });
    }
  }
  return faults;
}

test.each([
  ['at once', 0],
  ['as soon as its turn is known', 100],
  ['while the line is down', 600],
])('a paper that is cancelled %s is not made, although its screen closes', async (_, afterMs) => {
  const { chats, school } = line.world;
  chats.paceMs = 1000;
  const faults = await playWithCuts(async (job) => {
    // The server's world is shared by all runs, so only papers added since count. No paper at all
    // passes too; one whose turn can't be found does not.
    const before = school.papers.length;
    await job.start(order);
    await pause(afterMs);
    job.cancel();
    job.close();
    await pause(300_000);
    return school.papers.slice(before).every(({ turn_id = '' }) => chats.turns.get(turn_id)?.isStopped);
  });
  expect(faults).toEqual([]);
});

test('a paper that is being made is followed to its end, also where there was no line at first', async () => {
  const { chats, school } = line.world;
  chats.paceMs = 20;
  const online = global.WebSocket;
  const faults = await playWithCuts(async (job) => {
    const first = createJob(examJob);
    await first.start(order);
    await pause(200);
    // Closed but not cancelled, so the paper goes on being made and the other job can pick it up
    // by its turn.
    first.close();
    Object.assign(global, {
      WebSocket: function () {
        throw new Error('No line');
      },
    });
    // Must be set before attach, whose first attempts are meant to fail: for a second, opening a
    // WebSocket throws.
    setTimeout(() => Object.assign(global, { WebSocket: online }), 1000);
    await job.attach(school.papers.at(-1)?.turn_id ?? '');
    await pause(120_000);
    return job.state.get().phase === 'ready';
  });
  expect(faults).toEqual([]);
});
