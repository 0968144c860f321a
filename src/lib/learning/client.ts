import type { MasterySessionMode } from '@/lib/chat';
import { list, number, oneOf, record, requestJson, segment, text } from '@/lib/http';

/** A learning path. */
export interface MasteryTopic {
  path_id: string;
  name: string;
  metadata: { emoji: string; goal: string; status: 'active' | 'archived' };
  map: {
    /** Empty while the path has no outline. */
    modules: MasteryModule[];
    counts: { mastered: number; learning: number; new: number; total: number };
  };
  reviews: { id: string; due: boolean; knowledge_point_name: string }[];
  session_count: number;
  /** In seconds. */
  updated_at: number;
  /** Another one after each change of the outline. */
  path_revision: string;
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

export interface TopicSource {
  kind: string;
  /** Empty for the goal. */
  source_id: string;
  label: string;
  excerpt: string;
  available: boolean;
}

export async function fetchMasteryTopics(status: 'active' | 'all' = 'active'): Promise<MasteryTopic[]> {
  return list(await requestJson('/api/mastery-paths/topics', { query: { status } }), 'topics').map(toTopic);
}

export async function fetchMasteryTopic(pathId: string): Promise<MasteryTopic> {
  return toTopic(await requestJson(topicPath(pathId)));
}

/** What the learner could ask next, empty where there is nothing to suggest. */
export async function fetchMasteryAskHint(pathId: string, sessionId?: string): Promise<string> {
  const answer = await requestJson(`${topicPath(pathId)}/ask-hint`, { query: { session_id: sessionId } });
  return text(record(answer).hint);
}

export async function setMasterySessionMode(
  pathId: string,
  sessionId: string,
  mode: MasterySessionMode,
): Promise<void> {
  await requestJson(`${topicPath(pathId)}/sessions/${segment(sessionId)}/mode`, {
    method: 'PUT',
    body: { mode },
  });
}

const topicPath = (pathId: string) => `/api/mastery-paths/topics/${segment(pathId)}`;

export function toTopic(value: unknown): MasteryTopic {
  const topic = record(value);
  const metadata = record(topic.metadata);
  const map = record(topic.map);
  const counts = record(map.counts);
  const profile = record(topic.learner_profile);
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
        status: oneOf(status, ['mastered', 'learning', 'new'], 'new'),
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

function toSource(value: unknown): TopicSource {
  const source = record(value);
  return {
    kind: text(source.kind),
    source_id: text(source.source_id),
    label: text(source.label),
    excerpt: text(source.excerpt),
    available: source.available !== false,
  };
}
