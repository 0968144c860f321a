/*
 * Makes exam papers and video lessons in turns of their own, outside any conversation. A job
 * registers a turn, stores a record that names it, and then reports its progress through the turn
 * while the record moves from generating to its final status. The function run wraps both kinds of
 * job, so success, failure and cancelling end the same way. The pauses between steps set the pace
 * and are the points where a cancelled job stops.
 */
import { TurnFailed } from './chat/script';
import { newId } from './chat/sessions';
import { Stopped, Turn, type Follower } from './chat/turns';
import type { Paper, PaperContent, PaperQuestion } from './exams';
import { nowSeconds } from './requests';
import type { World } from './world';

interface Order {
  owner: number;
  content: string;
  config: Record<string, unknown>;
  isEnglish: boolean;
  hasFiles: boolean;
}

/** What is made in a turn that belongs to no conversation. Gives nothing for a question to the tutor. */
export function startJob(world: World, follower: Follower, capability: string, order: Order) {
  if (capability === 'exam_paper') return startPaper(world, follower, order);
  if (capability === 'video_lesson') return makeLesson(world, follower, order);
  return undefined;
}

/** The turn of a job, for the one who ordered it. A sample is written from the moment when someone looks on. */
export function findJob(world: World, owner: number, turnId: string): Turn | undefined {
  // Both the turn and the owner must match, so someone else's job looks like one that doesn't
  // exist.
  const isAsked = (record: { owner: number; turn_id?: string }) =>
    record.turn_id === turnId && record.owner === owner;
  const paper = world.school.papers.find(isAsked);
  if (!paper && !world.lessons.some(isAsked)) return undefined;
  // A paper can be generating without a registered turn. As beginTurn registers the turn before
  // anything is awaited, a second look finds it and starts no second writer.
  if (paper?.status === 'generating' && !world.chats.turns.has(turnId)) {
    // The order is rebuilt from the stored paper, so words such as "slow" or "fail" in its title
    // work here as well.
    const order = {
      owner,
      content: paper.title,
      config: paper.config ?? {},
      isEnglish: false,
      hasFiles: false,
    };
    // Not awaited: the caller gets the turn at once and follows the writing through it.
    void writePaper(beginTurn(world, turnId), paper, order);
  }
  return world.chats.turns.get(turnId);
}

function beginTurn(world: World, id = `turn-${newId(world)}`) {
  const turn = new Turn(id, '');
  world.chats.turns.set(turn.id, turn);
  turn.tell({ type: 'session' });
  /** Ends the job where it was cancelled. */
  async function pause(steps = 1) {
    // One step is 20 times paceMs. With a paceMs of 5, two steps take 200 ms. The timer is
    // unreferenced, so it doesn't keep the process alive.
    await new Promise((resolve) => setTimeout(resolve, steps * 20 * world.chats.paceMs).unref());
    // Checked after the wait, so a cancelled job ends with its current pause and does none of the
    // work that follows.
    if (turn.isStopped) throw new Stopped();
  }
  return { turn, pause };
}

/** An order with "fail" in it fails, one with "slow" takes its time. */
async function run(
  turn: Turn,
  order: Order,
  record: Pick<Paper, 'status' | 'error'>,
  make: () => Promise<object>,
) {
  try {
    // The status is read after make has finished, because make is what sets it to draft or ready.
    const metadata = { ...(await make()), status: record.status };
    // Set before the last events, so whoever receives them finds the turn no longer running.
    turn.isRunning = false;
    turn.tell({ type: 'result', metadata });
    turn.tell({ type: 'done' });
  } catch (error) {
    turn.isRunning = false;
    // Every error marks the record as failed. A cancelled job then gets its own reason and sends
    // no error event; an error that is not a TurnFailed is thrown on.
    Object.assign(record, { status: 'failed', error: 'generation_failed' });
    if (error instanceof Stopped) return void (record.error = 'cancelled');
    if (!(error instanceof TurnFailed)) throw error;
    turn.tell({
      type: 'error',
      content: error.text[order.isEnglish ? 0 : 1],
      metadata: { code: error.code },
    });
  }
}

const failed = () => new TurnFailed(['It could not be made', '生成失败'], 'generation_failed');

function startPaper(world: World, follower: Follower, order: Order): Promise<void> {
  const { owner, content, config } = order;
  const job = beginTurn(world);
  job.turn.follow(follower);
  const paper: Paper = {
    paper_id: `paper-${newId(world)}`,
    owner,
    title: content.slice(0, 60),
    status: 'generating',
    created_at: nowSeconds(),
    parent_paper_id: String(config.parent_paper_id ?? ''),
    config,
    turn_id: job.turn.id,
  };
  // Stored while still generating, so the paper shows in the list and findJob can find it before
  // it is written.
  world.school.papers.push(paper);
  return writePaper(job, paper, order);
}

function writePaper(
  { turn, pause }: ReturnType<typeof beginTurn>,
  paper: Paper,
  order: Order,
): Promise<void> {
  const { content, config, hasFiles } = order;
  const tell = (stage: string, counts = {}) =>
    turn.tell({ type: 'content', metadata: { call_kind: 'exam_progress', stage, ...counts } });

  return run(turn, order, paper, async () => {
    if (hasFiles || config.kb_refs) tell('exploring');
    await pause();
    tell('planning');
    // A slow order waits 30 steps here instead of 2. The "fail" check comes after the wait, so a
    // failing order still shows its planning stage first.
    await pause(content.includes('slow') ? 30 : 2);
    if (content.includes('fail')) throw failed();
    // A missing, zero or unreadable number becomes 10.
    const total = Number(config.num_questions) || 10;
    for (let done = 1; done <= total; done++) {
      tell('quizzing', { done, total });
      await pause(0.5);
    }
    tell('assembling');
    await pause();
    // The content is in place before the status says draft, since assembling needs both.
    paper.content = contentFor(order, total);
    paper.status = 'draft';
    return { paper_id: paper.paper_id };
  });
}

function makeLesson(world: World, follower: Follower, order: Order): Promise<void> {
  const { turn, pause } = beginTurn(world);
  turn.follow(follower);
  const lesson = {
    lesson_id: `lesson-${newId(world)}`,
    owner: order.owner,
    title: order.content,
    status: 'generating' as const,
    error: '',
    turn_id: turn.id,
    created_at: nowSeconds(),
  };
  world.lessons.push(lesson);
  return run(turn, order, lesson, async () => {
    for (const stage of ['code_generation', 'render_check', 'render_output']) {
      turn.tell({ type: 'stage_start', stage });
      await pause(order.content.includes('slow') ? 30 : 3);
      // Checked inside the loop, so a failing lesson ends after its first stage.
      if (order.content.includes('fail')) throw failed();
    }
    // The literal type of status allows only "generating", so a plain assignment of "ready" would
    // not compile.
    Object.assign(lesson, { status: 'ready' });
    return { lesson_id: lesson.lesson_id };
  });
}

function contentFor({ config, isEnglish }: Order, total: number): PaperContent {
  const say = (en: string, zh: string) => (isEnglish ? en : zh);
  const wanted = Array.isArray(config.question_types) ? config.question_types.map(String) : [];
  const types = (
    wanted.length > 0 ? wanted : ['choice', 'fill_in_blank', 'written']
  ) as PaperQuestion['question_type'][];
  const questions = Array.from({ length: total }, (_, index): PaperQuestion => {
    const number = index + 1;
    // The types take turns. With the three default types, questions 1, 4, 7 and 10 are choices.
    const question_type = types[index % types.length] ?? 'choice';
    // Each equation has the solution 3, which is option B: question 1 reads 2x = 6, question 2
    // reads 3x = 9. Ten questions score 10 each.
    return {
      number,
      question_type,
      score: Math.round(100 / total),
      question: say(
        `Solve $${number + 1}x = ${(number + 1) * 3}$.`,
        `解方程 $${number + 1}x = ${(number + 1) * 3}$。`,
      ),
      options: question_type === 'choice' ? { A: '$x = 1$', B: '$x = 3$', C: '$x = 9$' } : undefined,
      key: { answer: 'B', explanation: '$x = 3$', point: say('Equations', '方程') },
    };
  });
  // The language of the section title matters beyond its text: documentOf picks the header fields
  // by whether it holds Chinese characters.
  return {
    grade: String(config.grade ?? ''),
    subject: String(config.subject ?? ''),
    duration_min: Number(config.duration_min),
    sections: [{ title: say('Questions', '一、题目'), questions }],
  };
}
