import type { QuizQuestionType } from '@/lib/chat';

/** What a quiz shall be like. */
export interface QuizConfig {
  num_questions: number;
  /** "auto" leaves it to the tutor. */
  difficulty: 'auto' | 'easy' | 'medium' | 'hard';
  /** In the order chosen; none leaves them to the tutor. */
  question_types: QuizQuestionType[];
  /** Filled once the person has touched them. */
  per_type_counts: Partial<Record<QuizQuestionType, number>>;
}

/** What a research report shall be like. Both must be chosen. */
export interface ResearchConfig {
  mode: '' | 'study_notes' | 'report' | 'comparison' | 'learning_path';
  depth: '' | 'quick' | 'standard' | 'deep';
}

export const DEFAULT_QUIZ_CONFIG: QuizConfig = {
  num_questions: 3,
  difficulty: 'auto',
  question_types: [],
  per_type_counts: {},
};
export const DEFAULT_RESEARCH_CONFIG: ResearchConfig = { mode: '', depth: '' };

/** How many questions of each chosen type: as the person set them, or shared out evenly. */
export function typeCounts({ num_questions, question_types, per_type_counts }: QuizConfig): number[] {
  const counts = question_types.map((type) => per_type_counts[type]);
  if (counts.every((count) => count !== undefined)) return counts;
  const share = Math.max(1, Math.floor(num_questions / question_types.length));
  const rest = num_questions - share * question_types.length;
  return question_types.map((_, index) => (index < rest ? share + 1 : share));
}

export function buildQuizWSConfig(config: QuizConfig) {
  const { num_questions, difficulty, question_types, per_type_counts } = config;
  const counts = typeCounts(config);
  const isSet = question_types.length > 1 && question_types.every((type) => per_type_counts[type]);
  const fits = isSet && counts.reduce((sum, count) => sum + count, 0) === num_questions;
  return {
    mode: 'custom',
    num_questions,
    difficulty: difficulty === 'auto' ? '' : difficulty,
    question_types,
    per_type_counts: fits
      ? Object.fromEntries(question_types.map((type, index) => [type, counts[index]]))
      : {},
  };
}

export const buildResearchWSConfig = ({ mode, depth }: ResearchConfig) => ({ mode, depth });
