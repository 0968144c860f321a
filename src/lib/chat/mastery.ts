import { list, number, record, text } from '@/lib/http';

import { toolPayload } from './events';
import type { MasteryGrade, PosedQuestion, StreamEvent } from './types';

const results = (events: readonly StreamEvent[]) =>
  events.filter(({ type }) => type === 'tool_result').map(toolPayload);

const words = (value: unknown): string => (typeof value === 'string' ? value : '');

/** The questions of guided learning, by id, in the order in which they were first asked. */
export function collectMasteryQuestions(events: readonly StreamEvent[]): Map<string, PosedQuestion> {
  const posed = new Map<string, PosedQuestion>();
  for (const payload of results(events)) {
    const asked = record(payload.ask_user);
    const further = asked.kind === 'mastery_question' ? toPosedQuestion(asked.mastery_question) : undefined;
    const question = toPosedQuestion(payload.mastery_question) ?? further;
    if (question) posed.set(question.questionId, question);
  }
  return posed;
}

export function collectMasteryGrades(events: readonly StreamEvent[]): Map<string, MasteryGrade> {
  const grades = new Map<string, MasteryGrade>();
  for (const { mastery_grade } of results(events)) {
    const grade = record(record(mastery_grade).result);
    const questionId = text(grade.question_id).trim();
    if (!questionId) continue;
    grades.set(questionId, {
      questionId,
      isCorrect: grade.is_correct === true,
      learnerAnswer: words(grade.learner_answer),
      correctLabel: words(grade.correct_label),
      correctBody: words(grade.correct_body),
      explanation: words(grade.explanation),
    });
  }
  return grades;
}

export function collectMasterySkips(events: readonly StreamEvent[]): Set<string> {
  const skips = results(events).map(({ mastery_skip_question }) => record(mastery_skip_question));
  const ids = skips.map(({ skipped, question_id }) => (skipped === true ? text(question_id).trim() : ''));
  return new Set(ids.filter(Boolean));
}

/** The question that is still open: the last one that was neither graded nor skipped, nor answered on this screen. */
export function openMasteryQuestion(
  events: readonly StreamEvent[],
  answered: readonly string[],
): PosedQuestion | undefined {
  const grades = collectMasteryGrades(events);
  const skips = collectMasterySkips(events);
  return [...collectMasteryQuestions(events).values()]
    .reverse()
    .find(({ questionId: id }) => !grades.has(id) && !skips.has(id) && !answered.includes(id));
}

function toPosedQuestion(value: unknown): PosedQuestion | undefined {
  const source = record(value);
  const questionId = text(source.question_id).trim();
  if (!questionId) return undefined;
  const attempt = Math.floor(number(source.attempt, 1));
  const options = list(source.options)
    .map(record)
    .map(({ label, body }) => ({ label: words(label), body: words(body) }));
  return {
    questionId,
    prompt: words(source.prompt),
    questionType: words(source.question_type) || 'short',
    objectiveName: words(record(source.objective).name).trim(),
    difficulty: words(source.difficulty).trim(),
    attempt: attempt > 0 ? attempt : 1,
    options: options.filter(({ label }) => label),
    allowFreeText: source.allow_free_text !== false,
  };
}

type ProgressListener = (pathId: string) => void;
const listeners = new Set<ProgressListener>();

/** Hears when someone has learned something on a path. Gives the way to stop. */
export function onMasteryProgress(listener: ProgressListener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

export function markMasteryProgress(pathId: string): void {
  for (const listener of [...listeners]) {
    try {
      listener(pathId);
    } catch (error) {
      console.warn('A listener for learning progress failed:', error);
    }
  }
}
