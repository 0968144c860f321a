/*
 * Builds the questions a new notebook starts with, passing most of the wording through `say` so
 * that one call yields one language. `openQuestionBank` adds them from the last to the first, so
 * the order here is the order on screen, and each place further down makes a question 50,000
 * seconds older. Place matters in one more way: the first two go into the starting set. The
 * samples vary in type, source, marks and result, so the list filters and the practice queue have
 * something to show from the start.
 */
import type { TextPair } from '../requests';
import type { QuestionEntry } from '.';

/**
 * Only the question and its right answer are required; `addQuestion` fills in the rest, such as
 * medium difficulty and an answer counted as wrong. Nothing compares user_answer with
 * correct_answer, so a sample answered rightly must set is_correct itself or it will turn up in
 * practice. Where there are options, correct_answer holds their keys, as in `A` or `A,C`, not
 * their text. A session_title makes the bank open a chat for the sample and store its id. An id
 * given here would be overwritten, while a created_at would replace the computed one.
 */
type Sample = Partial<QuestionEntry> & Pick<QuestionEntry, 'question' | 'correct_answer'>;

/** What a student's notebook may hold after some weeks, newest first. */
export const sampleQuestions = (say: (pair: TextPair) => string): Sample[] => [
  {
    question: say([
      'Which point is the vertex of the parabola $y = x^2 - 6x + 5$?',
      '抛物线 $y = x^2 - 6x + 5$ 的顶点是哪一点？',
    ]),
    options: { A: '$(3, -4)$', B: '$(-3, -4)$', C: '$(3, 5)$', D: '$(6, 5)$' },
    correct_answer: 'A',
    user_answer: 'B',
    explanation: say([
      'Complete the square: $y = (x - 3)^2 - 4$, so the vertex is $(3, -4)$.',
      '配方得 $y = (x - 3)^2 - 4$，所以顶点是 $(3, -4)$。',
    ]),
    question_type: 'choice',
    source: 'quiz',
    session_title: say(['Quadratic functions', '二次函数']),
    bookmarked: true,
  },
  {
    question: say(['Solve $\\dfrac{2x - 1}{3} = 5$.', '解方程 $\\dfrac{2x - 1}{3} = 5$。']),
    correct_answer: '$x = 8$',
    user_answer: '$x = 8$',
    is_correct: true,
    explanation: say([
      'Multiply by 3, add 1, and halve: $2x = 16$.',
      '两边同乘 3，再加 1，最后除以 2：$2x = 16$。',
    ]),
    difficulty: 'easy',
    question_type: 'written',
    source: 'keen_question',
    score_trend: 'improved',
  },
  {
    question: say([
      'A car speeds up evenly from rest to 20 m/s in 5 s. How far does it travel in that time?',
      '一辆汽车从静止开始匀加速，5 s 后速度达到 20 m/s。这段时间内它行驶了多远？',
    ]),
    options: { A: '25 m', B: '50 m', C: '100 m', D: '200 m' },
    correct_answer: 'B',
    user_answer: 'C',
    explanation: say([
      'The average speed is 10 m/s, and $10 \\times 5 = 50$.',
      '平均速度是 10 m/s，$10 \\times 5 = 50$。',
    ]),
    question_type: 'choice',
    source: 'import',
    material_id: 'mat-physics-8',
    material_title: say(['Physics, grade 8', '八年级物理']),
    score_trend: 'declined',
  },
  {
    question: say([
      'Balance the burning of methane: $\\ce{CH4 + O2 -> CO2 + H2O}$.',
      '配平甲烷燃烧的化学方程式：$\\ce{CH4 + O2 -> CO2 + H2O}$。',
    ]),
    correct_answer: '$\\ce{CH4 + 2O2 -> CO2 + 2H2O}$',
    user_answer: '$\\ce{CH4 + 2O2 -> CO2 + H2O}$',
    explanation: say([
      'Count the hydrogen atoms: four on the left, so two waters on the right.',
      '数一数氢原子：左边有四个，所以右边要有两个水分子。',
    ]),
    question_type: 'short_answer',
    source: 'focus_check',
    resolved: true,
  },
  {
    question: say([
      'Fill in the blank: "She ___ in Beijing since 2019."',
      '用 live 的正确形式填空：“She ___ in Beijing since 2019.”',
    ]),
    correct_answer: 'has lived',
    user_answer: 'lives',
    explanation: say([
      '"Since" asks for the present perfect: it began then and still goes on.',
      'since 与现在完成时连用：动作从那时开始，一直持续到现在。',
    ]),
    question_type: 'fill_in_blank',
    source: 'mastery_path',
    mastery_path_id: 'light',
    session_title: say(['English tenses', '英语时态']),
  },
  {
    question: say([
      'In which part of a plant cell does photosynthesis happen?',
      '植物细胞的光合作用在哪里进行？',
    ]),
    options: {
      A: say(['The nucleus', '细胞核']),
      B: say(['The chloroplast', '叶绿体']),
      C: say(['The cell wall', '细胞壁']),
      D: say(['The vacuole', '液泡']),
    },
    correct_answer: 'B',
    user_answer: 'B',
    is_correct: true,
    explanation: say(['Chloroplasts hold the green that catches light.', '叶绿体含有吸收光能的叶绿素。']),
    difficulty: 'easy',
    question_type: 'choice',
    source: 'book',
    bookmarked: true,
  },
  {
    question: say([
      'Two fair dice are thrown. How likely is it that their sum is 7?',
      '同时掷两枚均匀的骰子，点数之和为 7 的概率是多少？',
    ]),
    correct_answer: '$\\frac{1}{6}$',
    user_answer: '$\\frac{7}{36}$',
    explanation: say([
      'Six of the 36 pairs add up to 7, and $\\frac{6}{36} = \\frac{1}{6}$.',
      '36 种结果中有 6 种和为 7，$\\frac{6}{36} = \\frac{1}{6}$。',
    ]),
    difficulty: 'hard',
    question_type: 'written',
    source: 'ai_assessment',
  },
  {
    question: say(['Which of these numbers are prime?', '下列哪些数是质数？']),
    options: { A: '2', B: '9', C: '11', D: '15' },
    correct_answer: 'A,C',
    user_answer: 'B,C',
    explanation: say([
      '$9 = 3 \\times 3$ and $15 = 3 \\times 5$.',
      '$9 = 3 \\times 3$，$15 = 3 \\times 5$。',
    ]),
    question_type: 'multi_choice',
    source: 'quiz',
  },
];
