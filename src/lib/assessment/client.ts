/*
 * Sends the check-up requests and turns their loose JSON into the typed records that the wizard's
 * functions build on. Each call takes what it needs as arguments and keeps nothing afterwards; the
 * id that createSession brings back leads to all later requests for that check-up. The readers at
 * the end go through an answer field by field and put a fallback where a value is missing or
 * unknown. Where an answer is of no use without a certain field, thing asks for that field, so
 * that the call fails in place of giving an empty record.
 */
import { list, number, record, requestJson, segment, send, text, thing, things, type Json } from '@/lib/http';

/** A check-up moves forward through these. From "graded" on it is kept for good. */
export type AssessmentStage =
  'interviewing' | 'profile_ready' | 'exam_ready' | 'graded' | 'reported' | 'planned';

export interface AssessmentSummary {
  id: string;
  subject: string;
  grade: string;
  /** One of `AssessmentStage`, or one that this app doesn't know. */
  stage: string;
  /** In seconds. */
  created_at: number;
  /** Empty until graded, as the score is missing. */
  rating: string;
  score?: number;
  total?: number;
  /** The learning path made from it; empty where there is none. */
  mastery_path_id: string;
}

export interface InterviewQuestion {
  id: string;
  /**
   * Decides how an answer is sent: for "choice" the option and the added words go apart, for
   * "text" the typed words are the answer itself.
   */
  kind: 'choice' | 'text';
  question: string;
  options: string[];
}

export interface InterviewTurn {
  id: string;
  question: string;
  answer: string;
}

export interface AssessmentProfile {
  level_guess: string;
  strengths: string[];
  gaps: string[];
  insights: string[];
}

export interface AssessmentQuestion {
  id: string;
  /** A "concept" is a statement, true or false. */
  kind: 'choice' | 'concept';
  tier: string;
  stem: string;
  /** In order, by the key that an answer names. */
  options: [key: string, label: string][];
}

export interface Exam {
  questions: AssessmentQuestion[];
  /**
   * Goes back with the answers. When the server holds a newer version, the wizard loads that exam
   * in place of a grade.
   */
  version: number;
}

export interface Tally {
  correct: number;
  total: number;
}

export interface GradedAnswer {
  id: string;
  stem: string;
  user_answer: string;
  correct_answer: string;
  earned: boolean;
  /** The answer could not be read. */
  invalid: boolean;
  explanation: string;
}

export interface AssessmentGrade {
  score: number;
  total: number;
  rating: string;
  per_tier: Record<string, Tally>;
  /**
   * Pairs rather than an object, so the entries can be listed in order.
   */
  per_kp: [name: string, tally: Tally][];
  results: GradedAnswer[];
}

export interface StudyPlan {
  path_id: string;
  /** Both are known only where it was just made. */
  name?: string;
  modules?: number;
}

/** All that the server knows of a check-up. */
export interface AssessmentSession {
  session_id: string;
  subject: string;
  grade: string;
  /**
   * Kept as a plain string, since the server may name a stage that is not in AssessmentStage;
   * resumeToStep then leads to the form.
   */
  stage: string;
  /**
   * Null when nothing is being asked. A check-up still in the stage "interviewing" then resumes at
   * the form.
   */
  question: InterviewQuestion | null;
  interview_history: InterviewTurn[];
  profile: AssessmentProfile | null;
  /**
   * Null when the session lists no questions. On resuming, it is taken over only in the stage
   * "exam_ready"; otherwise the device keeps the exam it had.
   */
  exam: Exam | null;
  /** How many questions of the exam failed the server's own check and were left out. */
  dropped: number;
  result: AssessmentGrade | null;
  /** What the AI says to the result, in Markdown; empty until written. */
  narrative: string;
  /** Missing where the path was deleted. */
  plan: StudyPlan | null;
}

/**
 * Goes to the server whole, but the wizard's own record takes over only subject and grade.
 */
export interface CheckUpForm {
  subject: string;
  grade: string;
  goal: string;
  self_level: string;
  note: string;
}

export interface ExamAnswers {
  /**
   * One entry for each question, in the order of the exam; readyToSubmit compares this list as
   * JSON, so a changed order would count as new answers.
   */
  answers: { id: string; answer: string }[];
  /** The same for the same answers, so that they are graded once. */
  request_id: string;
  version: number;
}

const sessionsPath = '/api/ai-assessment/sessions';
const pathOf = (id: string) => `${sessionsPath}/${segment(id)}`;

export async function listSessions(): Promise<AssessmentSummary[]> {
  return list(await requestJson(sessionsPath), 'sessions').map(toSummary);
}

/**
 * An answer without a session_id is refused, because the paths of the later requests are built
 * from it.
 */
export const createSession = async (form: CheckUpForm): Promise<AssessmentSession> =>
  toSession(thing(await requestJson(sessionsPath, { body: form }), 'session_id'));

export const getSession = async (id: string): Promise<AssessmentSession> =>
  toSession(thing(await requestJson(pathOf(id)), 'session_id'));

/**
 * Gives the whole session, from which applyAnswer takes either the profile or the next question.
 */
export const answerInterview = async (
  id: string,
  answer: { question_id: string; answer: string; free_text: string },
): Promise<AssessmentSession> =>
  toSession(await requestJson(`${pathOf(id)}/interview/answer`, { body: answer }));

export const finishInterview = async (id: string): Promise<AssessmentSession> =>
  toSession(await requestJson(`${pathOf(id)}/interview/finish`, { body: {} }));

/**
 * Gives just these two fields because makeExam spreads them over its record: any further field
 * would overwrite what the wizard holds.
 */
export async function generateExam(id: string): Promise<Pick<AssessmentSession, 'exam' | 'dropped'>> {
  const answer = record(await requestJson(`${pathOf(id)}/exam`, { body: {} }));
  return { exam: toExam(answer), dropped: number(answer.dropped) };
}

export const submitExam = async (id: string, answers: ExamAnswers): Promise<AssessmentGrade> =>
  toGrade(await requestJson(`${pathOf(id)}/submit`, { body: answers }));

export async function fetchReport(id: string): Promise<string> {
  const { report } = record(await requestJson(`${pathOf(id)}/report`, { body: {} }));
  // An empty narrative rejects, so a report that was not written can't pass for a finished one.
  return text(thing(report, 'narrative').narrative);
}

export async function createPlan(id: string): Promise<StudyPlan> {
  const plan = thing(await requestJson(`${pathOf(id)}/learning-plan`, { body: {} }), 'path_id');
  return { path_id: text(plan.path_id), name: text(plan.name), modules: number(plan.modules, undefined) };
}

/**
 * Doesn't look at the stage itself; canAbandon tells the stages in which a check-up may be given
 * up.
 */
export async function abandonSession(id: string): Promise<void> {
  await send(pathOf(id), { method: 'DELETE' });
}

/**
 * The list names the check-up "id", a single session names it "session_id". Score and total stay
 * undefined when missing, so that a real 0 can be told apart.
 */
function toSummary(value: unknown): AssessmentSummary {
  const session = record(value);
  return {
    id: text(session.id),
    subject: text(session.subject),
    grade: text(session.grade),
    stage: text(session.stage),
    created_at: number(session.created_at),
    rating: text(session.rating),
    score: number(session.score, undefined),
    total: number(session.total, undefined),
    mastery_path_id: text(session.mastery_path_id),
  };
}

/**
 * Questions, results and path lie flat in the session, which is why the session itself is handed
 * to toExam and toGrade. Only path_alive === false removes the plan: with a path_id and no
 * path_alive the plan stays.
 */
function toSession(value: unknown): AssessmentSession {
  const session = record(value);
  const profile = record(session.profile);
  const path_id = text(session.path_id);
  const questions = list(session.questions);
  return {
    session_id: text(session.session_id),
    subject: text(session.subject),
    grade: text(session.grade),
    stage: text(session.stage),
    question: session.question ? toInterviewQuestion(session.question) : null,
    interview_history: list(session.interview_history)
      .map(record)
      .map(({ id, question, answer }) => ({ id: text(id), question: text(question), answer: text(answer) })),
    profile: session.profile
      ? {
          level_guess: text(profile.level_guess),
          strengths: list(profile.strengths).map(String),
          gaps: list(profile.gaps).map((gap) => text(record(gap).text)),
          insights: list(profile.insights).map(String),
        }
      : null,
    exam: questions.length > 0 ? toExam(session) : null,
    dropped: number(session.dropped),
    result: list(session.results).length > 0 ? toGrade(session) : null,
    narrative: text(record(session.report).narrative),
    plan: path_id && session.path_alive !== false ? { path_id } : null,
  };
}

/**
 * An unknown kind is read as "text", so that the question can still be answered in one's own
 * words.
 */
function toInterviewQuestion(value: unknown): InterviewQuestion {
  const question = record(value);
  return {
    id: text(question.id),
    kind: question.kind === 'choice' ? 'choice' : 'text',
    question: text(question.question),
    options: list(question.options).map(String),
  };
}

/**
 * An unknown kind is read as "concept", and a missing version as 1, the same fallback that
 * readyToSubmit uses. Options such as { A: "x", B: "y" } become [["A", "x"], ["B", "y"]]; they
 * keep the order of the JSON, except that whole-number keys come first, ascending.
 */
function toExam(exam: Json): Exam {
  return {
    questions: things(exam, 'questions').map(({ id, kind, tier, stem, options }) => ({
      id: text(id),
      kind: kind === 'choice' ? 'choice' : 'concept',
      tier: text(tier),
      stem: text(stem),
      options: Object.entries(record(options)).map(([key, label]) => [key, text(label)]),
    })),
    version: number(exam.version, 1),
  };
}

/**
 * Reads both the answer to a submission and a stored session, as the two carry the grade under the
 * same names.
 */
function toGrade(value: unknown): AssessmentGrade {
  const grade = record(value);
  // Turns { algebra: { correct: 2, total: 3 } } into [["algebra", { correct: 2, total: 3 }]]. For
  // per_tier the pairs are joined into an object again.
  const tallies = (source: unknown) =>
    Object.entries(record(source)).map(([name, tally]): [string, Tally] => [
      name,
      { correct: number(record(tally).correct), total: number(record(tally).total) },
    ]);
  // Only a literal true counts for earned and invalid; a 1 or the word "true" is read as false.
  return {
    score: number(grade.score),
    total: number(grade.total),
    rating: text(grade.rating, 'enlightened'),
    per_tier: Object.fromEntries(tallies(grade.per_tier)),
    per_kp: tallies(grade.per_kp),
    results: things(grade, 'results').map((result) => ({
      id: text(result.id),
      stem: text(result.stem),
      user_answer: text(result.user_answer),
      correct_answer: text(result.correct_answer),
      earned: result.earned === true,
      invalid: result.invalid === true,
      explanation: text(result.explanation),
    })),
  };
}
