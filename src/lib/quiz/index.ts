export { isCorrectAnswer } from './grade';
export { startQuizJudge, type JudgeCallbacks, type JudgeRequest } from './judge';
