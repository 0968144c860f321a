import type { Question, Script } from '../script';
import {
  animation,
  chart,
  guidedLearning,
  interactive,
  picture,
  question,
  quiz,
  research,
  twoQuestions,
} from './cards';
import { companion } from './reading';
import { derivatives, essay, exercises } from './starters';
import { dropped, failedAtOnce, failedMidway, forbidden, refused, slow } from './troubles';
import { brief, code, diagram, explanation, formulas, long, photo, table } from './writing';

/** The first that fits a question answers it. The last fits all. */
const scripts: readonly Script[] = [
  refused,
  forbidden,
  failedAtOnce,
  failedMidway,
  dropped,
  slow,
  companion,
  quiz,
  research,
  guidedLearning,
  twoQuestions,
  question,
  brief,
  chart,
  picture,
  interactive,
  animation,
  long,
  derivatives,
  exercises,
  essay,
  formulas,
  table,
  code,
  diagram,
  photo,
  explanation,
];

export const findScript = (question: Question): Script =>
  scripts.find((script) => script.fits(question)) ?? explanation;
