/*
 * Turns a learner's wish into interview questions, then into a draft outline, and at last into a
 * stored path. Answers of the server are read field by field, with fallbacks for what is absent or
 * of another type. The readers for questions and modules also serve forms that were kept on the
 * device, so they must accept their own results.
 */
import { list, number, record, requestJson, text, thing, type Json } from '@/lib/http';
import { makeOnce } from '@/lib/makeOnce';
import { firstCharacters } from '@/lib/text';

import { fetchMasteryTopics, toTopic, type MasteryTopic } from './client';

/** What a new path is to be made from: the goal itself, and materials. */
export interface PathSource {
  kind: 'goal' | 'book' | 'notebook' | 'knowledge_base';
  /**
   * Absent for the goal itself. For a notebook it is the label, as `sourcesFor` fills it.
   */
  source_id?: string;
  label: string;
  excerpt: string;
}

export interface PathWish {
  /**
   * May be empty: the interview then sends the start of the goal instead.
   */
  name: string;
  goal: string;
  sources: readonly PathSource[];
}

/** What the server says of a module beyond this goes back with it. */
export interface OutlineModule extends Json {
  /**
   * Edits find a module by this id, and its points carry it as `module_id` when the path is
   * created.
   */
  readonly id: string;
  readonly name: string;
  readonly knowledge_points: readonly OutlinePoint[];
}

interface OutlinePoint extends Json {
  readonly id: string;
  readonly name: string;
}

/** An outline as the tutor proposes it. */
export interface TopicDraft {
  title: string;
  description: string;
  modules: OutlineModule[];
  /** Materials that it leaves out. */
  missing: string[];
}

/** Something that the tutor wants to know before it writes an outline. */
export interface TopicInterviewQuestion {
  /**
   * The learner's answers are kept under this id.
   */
  id: string;
  question: string;
  kind: 'choice' | 'text';
  options: string[];
}

/**
 * Limits both the questions that are shown and the answers that are sent.
 */
const mostQuestions = 10;

export async function generateMasteryTopicInterview(wish: PathWish): Promise<TopicInterviewQuestion[]> {
  const name = wish.name || firstCharacters(wish.goal, 40);
  const answer = await requestJson('/api/mastery-paths/topics/interview', { body: { ...wish, name } });
  return toInterviewQuestions(record(answer).questions);
}

/**
 * Ids by place are given before wordless questions are dropped, and the limit is applied last, so
 * it counts only questions that can be shown. Any kind but "text" becomes a choice, even one
 * without options.
 */
export const toInterviewQuestions = (questions: unknown): TopicInterviewQuestion[] =>
  list(questions)
    .map(record)
    .map(({ id, question, kind, options }, index) => ({
      id: text(id).trim() ? text(id) : `q${index + 1}`,
      question: text(question),
      kind: kind === 'text' ? ('text' as const) : ('choice' as const),
      options: list(options).map(String),
    }))
    .filter(({ question }) => question.trim() !== '')
    .slice(0, mostQuestions);

/** `mustCover` names modules that an earlier outline had, `answers` is what the learner told the tutor. */
export async function generateMasteryTopicDraft(
  wish: PathWish,
  { mustCover, answers }: { mustCover: readonly string[]; answers: readonly string[] },
): Promise<TopicDraft> {
  // With no answers, `learner_answers` is left out of the body altogether, as spreading `false`
  // adds nothing.
  const draft = record(
    await requestJson('/api/mastery-paths/topics/draft', {
      body: {
        ...wish,
        must_cover: mustCover,
        ...(answers.length > 0 && { learner_answers: answers.slice(0, mostQuestions) }),
      },
    }),
  );
  const coverage = record(draft.coverage);
  // Without a report on at least one document, nothing is said to be missing.
  const isReported = coverage.reported === true && number(coverage.documents) > 0;
  return {
    title: text(draft.title).trim(),
    description: text(draft.description),
    modules: list(draft.modules).map(toModule),
    missing: isReported ? list(coverage.missing).map((entry) => text(record(entry).document)) : [],
  };
}

interface NewPath extends PathWish {
  description: string;
  emoji: string;
  /** None where the outline is still to be found in a chat. */
  modules: readonly OutlineModule[];
}

export async function createMasteryTopic({ modules, ...path }: NewPath): Promise<MasteryTopic> {
  // Empty modules go before the numbering, so the order has no gaps: modules with 3, 0 and 2
  // points leave two, numbered 0 and 1. `order` and `module_id` come after the spreads and replace
  // older values.
  const filled = modules.filter(({ knowledge_points }) => knowledge_points.length > 0);
  const body = {
    ...path,
    modules: filled.map((module, order) => ({
      ...module,
      order,
      knowledge_points: module.knowledge_points.map((point) => ({ ...point, module_id: module.id })),
    })),
  };
  return toTopic(thing(await requestJson('/api/mastery-paths/topics', { body }), 'path_id'));
}

export const createTopicOnce = makeOnce(
  createMasteryTopic,
  async ({ goal, name, modules }: NewPath, since) => {
    const topics = await fetchMasteryTopics();
    // Recognises a path that an earlier attempt made though its answer was lost. The name counts
    // only if one was given, and a path with modules never stands for one without.
    return topics.find(
      ({ metadata, map, updated_at, ...topic }) =>
        updated_at >= since &&
        metadata.goal === goal &&
        (!name || topic.name === name) &&
        map.modules.length > 0 === modules.length > 0,
    );
  },
);

/**
 * Unknown fields are spread first, so they survive while the checked ones replace theirs. Ids that
 * are absent come from the place: at index 2 the module is m3 and its second point m3-2.
 */
export function toModule(value: unknown, index: number): OutlineModule {
  const module = record(value);
  const id = text(module.id, `m${index + 1}`);
  return {
    ...module,
    id,
    name: text(module.name),
    knowledge_points: list(module.knowledge_points)
      .map(record)
      .map((point, place) => ({
        ...point,
        id: text(point.id, `${id}-${place + 1}`),
        name: text(point.name),
      })),
  };
}
