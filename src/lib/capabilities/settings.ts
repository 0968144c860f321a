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

/**
 * How many questions of each type: as the person set them, with those of types that were taken out since, or shared
 * out evenly among the chosen ones.
 */
export function typeCounts({
  num_questions,
  question_types,
  per_type_counts,
}: QuizConfig): QuizConfig['per_type_counts'] {
  if (question_types.every((type) => per_type_counts[type] !== undefined)) return per_type_counts;
  const share = Math.max(1, Math.floor(num_questions / question_types.length));
  const rest = num_questions - share * question_types.length;
  return Object.fromEntries(question_types.map((type, index) => [type, index < rest ? share + 1 : share]));
}

/** How many questions the chosen types make. */
export function typeSum(config: QuizConfig): number {
  const counts = typeCounts(config);
  return config.question_types.reduce((sum, type) => sum + (counts[type] ?? 0), 0);
}

export function buildQuizWSConfig(config: QuizConfig) {
  const { num_questions, difficulty, question_types, per_type_counts } = config;
  const isSet = question_types.length > 1 && typeCounts(config) === per_type_counts;
  return {
    mode: 'custom',
    num_questions,
    difficulty: difficulty === 'auto' ? '' : difficulty,
    question_types,
    per_type_counts:
      isSet && typeSum(config) === num_questions
        ? Object.fromEntries(question_types.map((type) => [type, per_type_counts[type]]))
        : {},
  };
}

export const buildResearchWSConfig = ({ mode, depth }: ResearchConfig) => ({ mode, depth });
