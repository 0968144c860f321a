import { joinAnswer } from '@/lib/text';

import {
  answerInterview,
  createPlan,
  createSession,
  finishInterview,
  generateExam,
  getSession,
  submitExam,
  type AssessmentGrade,
  type AssessmentProfile,
  type AssessmentSession,
  type CheckUpForm,
  type Exam,
  type ExamAnswers,
  type InterviewQuestion,
  type InterviewTurn,
  type StudyPlan,
} from './client';
import { hasMovedOn, isUnclear } from './conflicts';

type Step = 'form' | 'interview' | 'profile' | 'exam' | 'report' | 'plan';

/** A check-up as its wizard shows it. Plain functions make the next record from the last. */
export interface CheckUp {
  /** Empty until it has begun. */
  id: string;
  step: Step;
  subject: string;
  grade: string;
  /** What the interview asks now. */
  question: InterviewQuestion | null;
  turns: readonly InterviewTurn[];
  profile: AssessmentProfile | null;
  exam: Exam | null;
  /** How many questions the server left out of the exam. */
  dropped: number;
  /** The question of the exam that is on screen, counted from 0. */
  place: number;
  /** To the exam, by the question's id. */
  answers: Readonly<Record<string, string | undefined>>;
  /** What was last handed in: the same answers go out under the same id. */
  sent: ExamAnswers | null;
  result: AssessmentGrade | null;
  narrative: string;
  plan: StudyPlan | null;
  /** The last request may have arrived or not, so the server is asked before another one. */
  isUnsettled: boolean;
}

export const newCheckUp: CheckUp = {
  id: '',
  step: 'form',
  subject: '',
  grade: '',
  question: null,
  turns: [],
  profile: null,
  exam: null,
  dropped: 0,
  place: 0,
  answers: {},
  sent: null,
  result: null,
  narrative: '',
  plan: null,
  isUnsettled: false,
};

/** Where a stored check-up goes on. */
export function resumeToStep({ stage, question, plan }: AssessmentSession): Step {
  switch (stage) {
    case 'interviewing':
      return question ? 'interview' : 'form';
    case 'profile_ready':
      return 'profile';
    case 'exam_ready':
      return 'exam';
    case 'graded':
    case 'reported':
      return 'report';
    case 'planned':
      return plan ? 'plan' : 'report';
    default:
      return 'form';
  }
}

/** What the server has saved, with what only this device knows. */
export const resume = (session: AssessmentSession, before = newCheckUp): CheckUp => ({
  ...before,
  id: session.session_id,
  step: resumeToStep(session),
  subject: session.subject,
  grade: session.grade,
  question: session.question,
  turns: session.interview_history,
  profile: session.profile ?? before.profile,
  exam: session.stage === 'exam_ready' ? session.exam : before.exam,
  dropped: session.dropped,
  result: session.result,
  narrative: session.narrative,
  plan: session.plan,
  isUnsettled: false,
});

const catchUp = async (checkUp: CheckUp) => resume(await getSession(checkUp.id), checkUp);

/** Where the server has moved on without this device knowing, the wizard follows in place of asking again. */
async function take(checkUp: CheckUp, request: () => Promise<CheckUp>): Promise<CheckUp> {
  if (checkUp.isUnsettled) {
    const now = await catchUp(checkUp);
    if (hasMovedOn(checkUp, now)) return now;
  }
  try {
    return { ...(await request()), isUnsettled: false };
  } catch (error) {
    const now = isUnclear(error) ? await catchUp(checkUp).catch(() => checkUp) : checkUp;
    if (hasMovedOn(checkUp, now)) return now;
    throw error;
  }
}

/** An answer brings the profile, or the next question. */
function applyAnswer(checkUp: CheckUp, session: AssessmentSession): CheckUp {
  const { session_id: id, stage, question, profile } = session;
  if (stage === 'profile_ready' && profile)
    return { ...checkUp, id, profile, question: null, step: 'profile' };
  return { ...checkUp, id, ...(question && { question, step: 'interview' }) };
}

export const begin = async (form: CheckUpForm): Promise<CheckUp> =>
  applyAnswer({ ...newCheckUp, subject: form.subject, grade: form.grade }, await createSession(form));

export function interviewAnswerBody({ id, kind }: InterviewQuestion, option: string, freeText: string) {
  if (kind === 'choice') return { question_id: id, answer: option, free_text: freeText.trim() };
  return { question_id: id, answer: freeText.trim() || option.trim(), free_text: '' };
}

export const answerQuestion = (
  checkUp: CheckUp,
  question: InterviewQuestion,
  option: string,
  freeText: string,
): Promise<CheckUp> =>
  take(checkUp, async () => {
    const body = interviewAnswerBody(question, option, freeText);
    const session = await answerInterview(checkUp.id, body);
    const turn = {
      id: question.id,
      question: question.question,
      answer: joinAnswer(body.answer, body.free_text),
    };
    return applyAnswer({ ...checkUp, turns: [...checkUp.turns, turn] }, session);
  });

export const endInterview = (checkUp: CheckUp): Promise<CheckUp> =>
  take(checkUp, async () => applyAnswer(checkUp, await finishInterview(checkUp.id)));

export const makeExam = (checkUp: CheckUp): Promise<CheckUp> =>
  take(checkUp, async () => ({
    ...checkUp,
    ...(await generateExam(checkUp.id)),
    place: 0,
    answers: {},
    sent: null,
    step: 'exam',
  }));

export function examProgress({ exam, answers }: Pick<CheckUp, 'exam' | 'answers'>) {
  const questions = exam?.questions ?? [];
  return { answered: questions.filter(({ id }) => answers[id]?.trim()).length, total: questions.length };
}

/** Ready to be handed in, under a new id unless the very same answers went out before. */
export function readyToSubmit(checkUp: CheckUp): CheckUp {
  const { exam, answers: chosen, sent } = checkUp;
  const version = exam?.version ?? 1;
  const answers = (exam?.questions ?? []).map(({ id }) => ({ id, answer: chosen[id] ?? '' }));
  const isSame = JSON.stringify([sent?.answers, sent?.version]) === JSON.stringify([answers, version]);
  return {
    ...checkUp,
    sent: { answers, version, request_id: (isSame && sent?.request_id) || makeRequestId() },
  };
}

export const submit = (checkUp: CheckUp): Promise<CheckUp> =>
  take(checkUp, async () => {
    if (!checkUp.sent) return checkUp;
    const result = await submitExam(checkUp.id, checkUp.sent);
    return { ...checkUp, result, narrative: '', step: 'report' };
  });

export const makePlan = (checkUp: CheckUp): Promise<CheckUp> =>
  take(checkUp, async () => ({ ...checkUp, plan: await createPlan(checkUp.id), step: 'plan' }));

export const reload = catchUp;

export function makeRequestId(): string {
  const random = Array.from({ length: 8 }, () => Math.floor(Math.random() * 36).toString(36)).join('');
  return `aia${Date.now().toString(36)}${random}`;
}

/** The step that the way back leads to; null where it leads out of the wizard. */
export function stepBefore({ step, question, profile, exam }: CheckUp): Step | null {
  switch (step) {
    case 'profile':
      return question && 'interview';
    case 'exam':
      return profile && 'profile';
    case 'report':
      return exam && 'exam';
    case 'plan':
      return 'report';
    default:
      return null;
  }
}

/** Graded check-ups are kept for good. */
export const canAbandon = (stage: string): boolean =>
  ['interviewing', 'profile_ready', 'exam_ready'].includes(stage);

export const optionLetter = (index: number): string => String.fromCharCode(65 + index);
