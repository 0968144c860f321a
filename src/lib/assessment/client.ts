import { list, number, oneOf, record, requestJson, text } from '@/lib/http';

/** A check-up moves forward through these. From "graded" on it is kept for good. */
export const ASSESSMENT_STAGES = [
  'interviewing',
  'profile_ready',
  'exam_ready',
  'graded',
  'reported',
  'planned',
] as const;

export type AssessmentStage = (typeof ASSESSMENT_STAGES)[number];

export interface AssessmentSummary {
  id: string;
  subject: string;
  grade: string;
  stage: AssessmentStage;
  /** In seconds. */
  created_at: number;
  /** Empty until graded. */
  rating: string;
  score: number;
  total: number;
  /** The learning path made from it; empty where there is none. */
  mastery_path_id: string;
}

export async function listSessions(): Promise<AssessmentSummary[]> {
  return list(await requestJson('/api/ai-assessment/sessions'), 'sessions').map(toSummary);
}

function toSummary(value: unknown): AssessmentSummary {
  const session = record(value);
  return {
    id: text(session.id),
    subject: text(session.subject),
    grade: text(session.grade),
    stage: oneOf(session.stage, ASSESSMENT_STAGES, 'interviewing'),
    created_at: number(session.created_at),
    rating: text(session.rating),
    score: number(session.score),
    total: number(session.total),
    mastery_path_id: text(session.mastery_path_id),
  };
}
