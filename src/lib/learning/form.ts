import { eachOf, list, oneOf, record, text } from '@/lib/http';
import type { Source } from '@/lib/sources/queries';

import { toInterviewQuestions, toModule, type PathSource, type TopicInterviewQuestion } from './creation';
import type { InterviewAnswers, Outline } from './outline';

export type PathStep = (typeof steps)[number];
const steps = ['goal', 'sources', 'method', 'interview', 'outline'] as const;

export type Materials = Record<'unassignedKnowledge' | 'books' | 'notebooks', Source[]>;

/** All that someone has entered for a new learning path, and what the tutor has made of it. */
export interface PathForm {
  step: PathStep;
  goal: string;
  name: string;
  emoji: string;
  materials: Materials;
  /** What the tutor asks before it writes an outline. */
  questions: readonly TopicInterviewQuestion[];
  answers: InterviewAnswers;
  /** What the tutor was told for the outline. */
  told: readonly string[];
  outline: Outline | null;
}

export const newPathForm: PathForm = {
  step: 'goal',
  goal: '',
  name: '',
  emoji: '🎓',
  materials: { unassignedKnowledge: [], books: [], notebooks: [] },
  questions: [],
  answers: {},
  told: [],
  outline: null,
};

/** A form that was left open when the app closed. Whatever the server was making then has to be asked for again. */
export function readPathForm(kept: unknown): PathForm {
  const form = record(kept);
  const questions = toInterviewQuestions(form.questions);
  const outline = form.outline ? readOutline(form.outline) : null;
  const step = oneOf(form.step, steps, 'goal');
  return {
    step: step === 'outline' && !outline ? (questions.length > 0 ? 'interview' : 'method') : step,
    goal: text(form.goal),
    name: text(form.name),
    emoji: text(form.emoji, newPathForm.emoji),
    materials: readMaterials(form.materials),
    questions,
    answers: readAnswers(form.answers),
    told: list(form.told).map(String),
    outline,
  };
}

function readMaterials(kept: unknown): Materials {
  const read = (kind: keyof Materials) =>
    list(kept, kind)
      .map(record)
      .map(({ key, label, excerpt }) => ({ key: text(key), label: text(label), excerpt: text(excerpt) }));
  return {
    unassignedKnowledge: read('unassignedKnowledge'),
    books: read('books'),
    notebooks: read('notebooks'),
  };
}

const readAnswers = (kept: unknown): InterviewAnswers =>
  eachOf(kept, (answer) => {
    const { option, note, skipped } = record(answer);
    return { option: text(option), note: text(note), skipped: skipped === true };
  });

function readOutline(kept: unknown): Outline {
  const { goal, title, description, modules, missing, deletedNames } = record(kept);
  return {
    goal: text(goal),
    title: text(title),
    description: text(description),
    modules: list(modules).map(toModule),
    missing: list(missing).map(String),
    deletedNames: list(deletedNames).map(String),
  };
}

/** The goal, then what was ticked. A notebook goes by its name. */
export function sourcesFor(goal: string, { books, notebooks, unassignedKnowledge }: Materials): PathSource[] {
  return [
    { kind: 'goal', label: goal, excerpt: goal },
    ...books.map(({ key, label }) => ({ kind: 'book' as const, source_id: key, label, excerpt: '' })),
    ...notebooks.map(({ label, excerpt = '' }) => ({
      kind: 'notebook' as const,
      source_id: label,
      label,
      excerpt,
    })),
    ...unassignedKnowledge.map(({ key, label, excerpt = '' }) => ({
      kind: 'knowledge_base' as const,
      source_id: key,
      label,
      excerpt,
    })),
  ];
}
