/*
 * Fills in a check-up, a learning path and a chat about that path for one sample student, on that
 * student's first request rather than at start. The wait matters because the texts are picked by
 * the language of a request, and they stay in that language afterwards. The middleware builds the
 * path, stores it in the world and then makes the chat, which needs the path's id.
 */
import { grade, interview } from './assessment';
import { makeChat } from './chat/sessions';
import { newModule, newPath, recount, type LearningPath } from './learning';
import { inLanguage, type App, type TextPair } from './requests';
import type { World } from './world';

type Say = (pair: TextPair) => string;

const xiaoyu = 1001;
const day = 24 * 3600;

/** One student has been checked, and is some way along a path: both in their language, once they come. */
export function addLearningSamples(app: App, world: World) {
  // Lives as long as the app, not the request, so samples that were later deleted don't come back.
  let isThere = false;

  app.use(async (c, next) => {
    if (!isThere && c.var.person.user_id === xiaoyu) {
      isThere = true;
      const say = (pair: TextPair) => inLanguage(c, pair);
      // A path or check-up that is there already is kept, and the chat is made just with a newly
      // made path.
      if (!world.paths.has(xiaoyu)) {
        const path = samplePath(say);
        world.paths.set(xiaoyu, [path]);
        addGuidedChat(world, path, say);
      }
      if (!world.checkUps.has(xiaoyu)) world.checkUps.set(xiaoyu, [sampleCheckUp(say)]);
    }
    await next();
  });
}

function sampleCheckUp(say: Say) {
  // The score, total and rating below are taken from this one grading, so that they agree with the
  // answers.
  const graded = grade({ e1: 'B', e2: 'true', e3: 'B', e4: 'true', e5: 'A' }, say);
  // Matched to the interview's questions by position. A question beyond the third gets an empty
  // answer.
  const answers: TextPair[] = [
    ['Understanding the task', '看不懂题意'],
    ['Both', '都学过'],
    ['Draw a graph without a table of values', '不列表也能画出函数图像'],
  ];
  return {
    id: 'check-up-maths',
    subject: say(['Maths', '数学']),
    grade: say(['Grade 8', '八年级']),
    stage: 'reported',
    created_at: Date.now() / 1000 - 6 * day,
    turns: interview.map(({ question }, index) => ({
      id: `q${index + 1}`,
      question: say(question),
      answer: say(answers[index] ?? ['', '']),
    })),
    graded,
    score: graded.score,
    total: graded.total,
    rating: graded.rating,
  };
}

function samplePath(say: Say): LearningPath {
  // The point's name in the chosen language becomes an object key, so two points of a module with
  // the same name would melt into one.
  const module = (id: string, name: TextPair, points: [name: TextPair, mastery: number][]) =>
    newModule(id, say(name), Object.fromEntries(points.map(([point, mastery]) => [say(point), mastery])));

  const path = newPath('plan-lines', say(['Straight lines', '一次函数']));
  path.metadata = {
    emoji: '📐',
    goal: say(['Draw and read any straight line before the exam', '考试前能画出并读懂任何一条直线']),
  };
  path.learner_profile = {
    prior_knowledge: say([
      'Solves equations with ease, and mixes up the signs of slopes.',
      '解方程很熟练，容易弄错斜率的正负。',
    ]),
    target_level: say(['Draws a graph without a table of values', '不列表也能画出函数图像']),
  };
  path.map.modules = [
    module(
      'equations',
      ['Equations', '方程'],
      [
        [['Balancing both sides', '等式的性质'], 1],
        [['Equations with brackets', '去括号解方程'], 0.95],
        [['From words to an equation', '列方程解应用题'], 0.9],
      ],
    ),
    module(
      'lines',
      ['Lines and their slopes', '直线与斜率'],
      [
        [['What the slope tells', '斜率表示什么'], 0.9],
        [['Rising and falling lines', '上升与下降的直线'], 0.5],
        [['Where a line meets the axes', '直线与坐标轴的交点'], 0.2],
      ],
    ),
    module(
      'problems',
      ['Lines in everyday life', '生活中的一次函数'],
      [
        [['Comparing two phone plans', '比较两种话费套餐'], 0],
        [['When one runner overtakes another', '追及问题的图像'], 0],
      ],
    ),
  ];
  // Gives the first two points of the second module a wrong answer and then a right one. In the
  // second attempt question_id stands after the spread, so it replaces the shared id: the ending
  // -1 becomes -2.
  for (const point of path.map.modules[1]?.knowledge_points.slice(0, 2) ?? []) {
    const attempt = {
      question_id: `${point.id}-1`,
      prompt: say(['What is the slope of $y = -3x + 1$?', '$y = -3x + 1$ 的斜率是多少？']),
    };
    point.attempts = [
      { ...attempt, answer: '$3$', is_correct: false, error_type: 'application' },
      { ...attempt, question_id: `${point.id}-2`, answer: '$-3$', is_correct: true, error_type: '' },
    ];
  }
  path.reviews = [
    {
      id: 'review-brackets',
      due: true,
      knowledge_point_name: say(['Equations with brackets', '去括号解方程']),
    },
  ];
  // Comes last, when modules, attempts and reviews are all in place.
  return recount(path);
}

function addGuidedChat(world: World, { path_id }: LearningPath, say: Say) {
  const texts: TextPair[] = [
    ['Why does the line fall when the slope is negative?', '为什么斜率是负数时直线会下降？'],
    [
      'Take $y = -3x + 1$ and go one step to the right: $x$ grows by 1, and $y$ changes by $-3$. **Each step leads down.**',
      '以 $y = -3x + 1$ 为例，向右走一步：$x$ 增加 1，$y$ 就变化 $-3$。**每一步都在往下走。**',
    ],
  ];
  const title = say(['Rising and falling lines', '上升与下降的直线']);
  const chat = makeChat(world, xiaoyu, title, texts.map(say), Date.now() / 1000 - day);
  chat.capability = 'mastery_path';
  // Ties the chat to the path by its id, and leaves the chat's other preferences as they are.
  Object.assign(chat.preferences, { capability: 'mastery_path', mastery_path_id: path_id });
}
