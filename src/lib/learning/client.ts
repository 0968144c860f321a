/*
 * Talks to the server about learning paths: their outline, chats, sources and the learner's
 * standing on single knowledge points. Reading calls pass the answer through converters such as
 * toTopic and toReport, which build the declared types field by field. Changing calls return
 * nothing, so a caller has to fetch again to see what they did. No state is kept here; the path id
 * ties the calls together, and a knowledge point or chat id narrows them down.
 */
import type { MasterySessionMode } from '@/lib/chat';
import { list, number, oneOf, record, requestJson, segment, send, text, thing } from '@/lib/http';

/** A learning path. */
export interface MasteryTopic {
  path_id: string;
  name: string;
  metadata: { emoji: string; goal: string; status: 'active' | 'archived' };
  map: {
    /** Empty while the path has no outline. */
    modules: MasteryModule[];
    /**
     * Taken from the server as they are, not added up from the modules.
     */
    counts: { mastered: number; learning: number; new: number; total: number };
  };
  /**
   * `due` is true only where the server sends a literal true; a missing value or the text "true"
   * counts as not due.
   */
  reviews: { id: string; due: boolean; knowledge_point_name: string }[];
  session_count: number;
  /** In seconds. */
  updated_at: number;
  /** Another one after each change of the outline. */
  path_revision: string;
  /**
   * Null where the server names no step, which is different from a step whose texts are empty.
   */
  next: NextStep | null;
  learner_profile: { prior_knowledge: string; target_level: string } | null;
  sources: TopicSource[];
}

export interface MasteryModule {
  id: string;
  name: string;
  total: number;
  mastered: number;
  knowledge_points: KnowledgePoint[];
}

export interface KnowledgePoint {
  id: string;
  name: string;
  /** From 0 to 1. */
  mastery: number;
  /**
   * Sent by the server beside `mastery` and not worked out from it here, so no threshold can be
   * read from this code.
   */
  status: 'mastered' | 'learning' | 'new';
}

/** What to do next on a path, and why. */
export interface NextStep {
  action: string;
  /** The chat to go on with; empty where there is none. */
  session_id: string;
  knowledge_point_name: string;
  reason: string;
  /** A question that waits for an answer. */
  pending_prompt: string;
}

/** Something that a path was made from. */
export interface TopicSource {
  kind: string;
  /** Empty for the goal. */
  source_id: string;
  label: string;
  excerpt: string;
  available: boolean;
}

/** A chat in which a path was learned. */
export interface TopicSession {
  session_id: string;
  title: string;
  /** The tutor is answering in it. */
  isRunning: boolean;
  message_count: number;
  /** In seconds. */
  updated_at: number;
  has_pending_question: boolean;
  last_message: string;
}

/** How someone stands with one knowledge point. */
export interface ObjectiveReport {
  name: string;
  module_name: string;
  status: KnowledgePoint['status'];
  /** From 0 to 1. */
  mastery: number;
  /** The learner said it, not the tutor. */
  isOwnJudgement: boolean;
  /**
   * Comes from the server and isn't counted from `attempts`, so don't expect the two to agree by
   * construction.
   */
  correct_count: number;
  attempts: {
    question_id: string;
    is_correct: boolean;
    prompt: string;
    answer: string;
    error_type: string;
  }[];
  /** `due_at` is in seconds, and missing where nothing is planned. */
  review: { due_at?: number; consecutive_correct: number; consecutive_wrong: number } | null;
  errors: { id: string; error_type: string; self_attribution: string }[];
  explanation: string;
}

export async function fetchMasteryTopics(status: 'active' | 'all' = 'active'): Promise<MasteryTopic[]> {
  // The choice is left to the server: whatever it lists is passed on, with no second filter here.
  const answer = await requestJson('/api/mastery-paths/topics', { query: { status } });
  return listIn(answer, 'topics').map(toTopic);
}

export async function fetchMasteryTopic(pathId: string): Promise<MasteryTopic> {
  return toTopic(thing(await requestJson(topicPath(pathId)), 'path_id'));
}

export async function fetchMasteryTopicSessions(pathId: string): Promise<TopicSession[]> {
  return listIn(await requestJson(`${topicPath(pathId)}/sessions`), 'sessions').map(toSession);
}

/**
 * A topic that was fetched before still says 'active' afterwards, until it is fetched again.
 */
export async function archiveTopic(pathId: string): Promise<void> {
  await send(`${topicPath(pathId)}/archive`, { method: 'POST' });
}

export async function unarchiveTopic(pathId: string): Promise<void> {
  await send(`${topicPath(pathId)}/unarchive`, { method: 'POST' });
}

/**
 * Goes to the progress address of the path, not to the address under which the topic itself is
 * read.
 */
export async function deleteProgress(pathId: string): Promise<void> {
  await send(progressPath(pathId), { method: 'DELETE' });
}

/** Leaves the question unanswered that the path waits for. */
export async function skipPendingQuestion(pathId: string): Promise<void> {
  await send(`${progressPath(pathId)}/skip-question`, { method: 'POST' });
}

export async function fetchObjectiveReport(pathId: string, kpId: string): Promise<ObjectiveReport> {
  const { objective } = record(await requestJson(`${progressPath(pathId)}/objectives/${segment(kpId)}`));
  // Without this check toReport would have nothing to read, and a missing report could pass for a
  // point that is merely new.
  if (!objective) throw new Error('The answer has no report');
  return toReport(objective);
}

/** The learner says that they have mastered a point, or leaves the judgement to the tutor again. */
export async function setMasteryObjectiveOverride(
  pathId: string,
  kpId: string,
  mastered: boolean,
  note = '',
): Promise<void> {
  // Both directions use this one call, told apart by `mastered`. A note that was left out is sent
  // as an empty text.
  await send(`${topicPath(pathId)}/objectives/${segment(kpId)}/override`, {
    body: { mastered, note },
  });
}

/** What the learner could ask next, empty where there is nothing to suggest. */
export async function fetchMasteryAskHint(pathId: string, sessionId?: string): Promise<string> {
  const answer = await requestJson(`${topicPath(pathId)}/ask-hint`, { query: { session_id: sessionId } });
  // A missing hint is an ordinary answer, unlike a missing list or report, which throws.
  return text(record(answer).hint);
}

export async function setMasterySessionMode(
  pathId: string,
  sessionId: string,
  mode: MasterySessionMode,
): Promise<void> {
  // The mode belongs to one chat of the path, so other chats keep theirs.
  await send(`${topicPath(pathId)}/sessions/${segment(sessionId)}/mode`, {
    method: 'PUT',
    body: { mode },
  });
}

/** An answer without its list doesn't say that there is nothing. */
function listIn(answer: unknown, name: string): unknown[] {
  const found = record(answer)[name];
  // { topics: [] } gives an empty list, but {} throws "Invalid topics response". A screen can thus
  // tell a learner without paths from an answer that went wrong.
  if (!Array.isArray(found)) throw new Error(`Invalid ${name} response`);
  return found;
}

/**
 * Both addresses take the same path id. The first serves the path, its chats, hints and overrides,
 * the second the learner's progress, the waiting question and the reports.
 */
const topicPath = (pathId: string) => `/api/mastery-paths/topics/${segment(pathId)}`;
const progressPath = (pathId: string) => `/api/mastery-paths/progress/${segment(pathId)}`;

export function toTopic(value: unknown): MasteryTopic {
  const topic = record(value);
  const metadata = record(topic.metadata);
  const map = record(topic.map);
  const counts = record(map.counts);
  const profile = record(topic.learner_profile);
  // For `next` and `learner_profile` it counts whether the raw field is there, not what it holds:
  // null stays null, while {} becomes an object of its own. A metadata status other than the two
  // known ones is read as 'active', so such a path isn't taken for an archived one.
  return {
    path_id: text(topic.path_id),
    name: text(topic.name),
    metadata: {
      emoji: text(metadata.emoji),
      goal: text(metadata.goal),
      status: oneOf(metadata.status, ['active', 'archived'], 'active'),
    },
    map: {
      modules: list(map.modules).map(toModule),
      counts: {
        mastered: number(counts.mastered),
        learning: number(counts.learning),
        new: number(counts.new),
        total: number(counts.total),
      },
    },
    reviews: list(topic.reviews)
      .map(record)
      .map(({ id, due, knowledge_point_name }) => ({
        id: text(id),
        due: due === true,
        knowledge_point_name: text(knowledge_point_name),
      })),
    session_count: number(topic.session_count),
    updated_at: number(topic.updated_at),
    path_revision: text(topic.path_revision),
    next: topic.next ? toNextStep(topic.next) : null,
    learner_profile: topic.learner_profile
      ? { prior_knowledge: text(profile.prior_knowledge), target_level: text(profile.target_level) }
      : null,
    sources: list(topic.sources).map(toSource),
  };
}

function toModule(value: unknown): MasteryModule {
  // `total` and `mastered` are the server's figures; they aren't recounted from the knowledge
  // points below.
  const module = record(value);
  return {
    id: text(module.id),
    name: text(module.name),
    total: number(module.total),
    mastered: number(module.mastered),
    knowledge_points: list(module.knowledge_points)
      .map(record)
      .map(({ id, name, mastery, status }) => ({
        id: text(id),
        name: text(name),
        mastery: number(mastery),
        status: toStatus(status),
      })),
  };
}

function toNextStep(value: unknown): NextStep {
  const next = record(value);
  return {
    action: text(next.action),
    session_id: text(next.session_id),
    knowledge_point_name: text(next.knowledge_point_name),
    reason: text(next.reason),
    pending_prompt: text(next.pending_prompt),
  };
}

/**
 * A source counts as available only on a literal true, so one that the server says nothing about
 * is treated as gone.
 */
function toSource(value: unknown): TopicSource {
  const source = record(value);
  return {
    kind: text(source.kind),
    source_id: text(source.source_id),
    label: text(source.label),
    excerpt: text(source.excerpt),
    available: source.available === true,
  };
}

/**
 * Shared by the outline and the report, so both read a status alike. An unknown word becomes
 * 'new', which never credits the learner with something the server didn't say.
 */
const toStatus = (status: unknown) => oneOf(status, ['mastered', 'learning', 'new'], 'new');

function toSession(value: unknown): TopicSession {
  const session = record(value);
  // Either sign is enough for a running chat: one whose status isn't 'running' still counts while
  // it names an active turn.
  return {
    session_id: text(session.session_id),
    title: text(session.title),
    isRunning: session.status === 'running' || text(session.active_turn_id) !== '',
    message_count: number(session.message_count),
    updated_at: number(session.updated_at),
    has_pending_question: session.has_pending_question === true,
    last_message: text(session.last_message),
  };
}

function toReport(value: unknown): ObjectiveReport {
  const report = record(value);
  // Unwrapped before it is known to be there; the test of `report.review` further down decides
  // whether the result is used or null. In it, `due_at` falls back to undefined and not to 0,
  // which would be a date in 1970 and look long overdue.
  const review = record(report.review);
  return {
    name: text(report.name),
    module_name: text(report.module_name),
    status: toStatus(report.status),
    mastery: number(report.mastery),
    isOwnJudgement: report.mastery_source === 'learner',
    correct_count: number(report.correct_count),
    attempts: list(report.attempts)
      .map(record)
      .map(({ question_id, is_correct, prompt, answer, error_type }) => ({
        question_id: text(question_id),
        is_correct: is_correct === true,
        prompt: text(prompt),
        answer: text(answer),
        error_type: text(error_type),
      })),
    review: report.review
      ? {
          due_at: number(review.due_at, undefined),
          consecutive_correct: number(review.consecutive_correct),
          consecutive_wrong: number(review.consecutive_wrong),
        }
      : null,
    errors: list(report.errors)
      .map(record)
      .map(({ id, error_type, self_attribution }) => ({
        id: text(id),
        error_type: text(error_type),
        self_attribution: text(self_attribution),
      })),
    explanation: text(report.explanation),
  };
}
