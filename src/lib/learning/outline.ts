import { joinAnswer } from '@/lib/text';

import type { OutlineModule, TopicDraft, TopicInterviewQuestion } from './creation';

/** An outline that a person is editing. */
export interface Outline extends TopicDraft {
  /** What it was written for. It says nothing about another goal. */
  goal: string;
  /** Modules that they took out. A new draft is asked to cover them. */
  deletedNames: string[];
}

export const newOutline = (draft: TopicDraft, goal: string): Outline => ({
  ...draft,
  goal,
  deletedNames: [],
});

/** What was left out is no news once someone has changed the outline. */
const edited = (outline: Outline, modules: OutlineModule[]): Outline => ({
  ...outline,
  modules,
  missing: [],
});

export const renameModule = (outline: Outline, id: string, name: string): Outline =>
  edited(
    outline,
    outline.modules.map((module) => (module.id === id ? { ...module, name } : module)),
  );

export function deleteModule(outline: Outline, id: string): Outline {
  const names = outline.modules.filter((module) => module.id === id).map(({ name }) => name);
  return {
    ...edited(
      outline,
      outline.modules.filter((module) => module.id !== id),
    ),
    deletedNames: [...outline.deletedNames, ...names.filter((name) => name.trim())],
  };
}

export const deletePoint = (outline: Outline, moduleId: string, pointId: string): Outline =>
  edited(
    outline,
    outline.modules.map((module) =>
      module.id === moduleId
        ? { ...module, knowledge_points: module.knowledge_points.filter(({ id }) => id !== pointId) }
        : module,
    ),
  );

/** Every module has something to learn. */
export const isComplete = ({ modules }: Outline): boolean =>
  modules.length > 0 && modules.every(({ knowledge_points }) => knowledge_points.length > 0);

export interface InterviewAnswer {
  option: string;
  note: string;
  skipped: boolean;
}

export const noAnswer: InterviewAnswer = { option: '', note: '', skipped: false };

export type InterviewAnswers = Readonly<Record<string, InterviewAnswer | undefined>>;

export function isAnswered(answer: InterviewAnswer = noAnswer): boolean {
  return answer.skipped || answer.option.trim() !== '' || answer.note.trim() !== '';
}

/** What the tutor hears: a text for each question that was answered. */
export const spokenAnswers = (
  questions: readonly TopicInterviewQuestion[],
  answers: InterviewAnswers,
): string[] =>
  questions
    .map(({ id }) => answers[id] ?? noAnswer)
    .filter(({ skipped }) => !skipped)
    .map(({ option, note }) => joinAnswer(option, note))
    .filter(Boolean);
