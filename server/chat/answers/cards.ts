import type { TextPair } from '../../requests';
import { asked, type Script, type Tutor } from '../script';

type Json = Record<string, unknown>;

const result = (tutor: Tutor, metadata: Json) => tutor.tell({ type: 'result', metadata });

const quizCount = ({ config }: Tutor['question']) => Math.min(Number(config.num_questions) || 3, 8);

/** A quiz comes question by question, and then once more as a whole. */
export const quiz: Script = {
  fits: ({ capability }) => capability === 'keen_question',
  async play(tutor) {
    const { inLanguage, question, tell, pause, say } = tutor;
    await say(['Here are some questions for you.', '给你出几道题。']);
    const all = [
      {
        question: inLanguage(['What is the derivative of $x^2$?', '$x^2$ 的导数是什么？']),
        question_type: 'choice',
        options: { A: '$x$', B: '$2x$', C: '$x^2$', D: '$2$' },
        correct_answer: 'B',
        explanation: inLanguage(['The power comes down as a factor.', '指数变成系数。']),
        difficulty: 'easy',
      },
      {
        question: inLanguage(['The derivative of a constant is zero.', '常数的导数等于零。']),
        question_type: 'true_false',
        correct_answer: 'true',
        explanation: inLanguage(['It never changes.', '常数不会变化。']),
        difficulty: 'medium',
      },
      {
        question: inLanguage(['Explain in your own words what a slope is.', '用自己的话解释什么是斜率。']),
        question_type: 'short_answer',
        correct_answer: inLanguage(['How steep a line is', '直线的倾斜程度']),
        explanation: inLanguage(['Rise over run.', '纵向变化除以横向变化。']),
        difficulty: 'hard',
      },
    ];
    const questions = Array.from({ length: quizCount(question) }, (_, index) => ({
      ...all[index % all.length],
      question_id: `q_${index + 1}`,
    }));
    for (const [question_index, qa_pair] of questions.entries()) {
      await pause(200);
      tell({
        type: 'content',
        stage: 'quizzing',
        metadata: { call_kind: 'quiz_question_emitted', question_index, qa_pair },
      });
    }
    result(tutor, { summary: { results: questions.map((qa_pair) => ({ qa_pair })) } });
  },
};

/** First the outline; the report follows once the person has agreed to it. */
export const research: Script = {
  fits: ({ capability }) => capability === 'keen_research',
  async play(tutor) {
    const { inLanguage, question, say } = tutor;
    const outline = question.command.outline ?? question.config.confirmed_outline;
    if (Array.isArray(outline)) {
      for (const { title, overview } of outline) {
        await say([
          `## ${title}\n\n${overview || 'What is known about it, in short.'}\n\n`,
          `## ${title}\n\n${overview || '简要介绍。'}\n\n`,
        ]);
      }
      return;
    }
    await say([
      'This is how I would build the report. Change what you like.',
      '报告打算这样写，可以随意修改。',
    ]);
    const sub_topics = [
      {
        title: inLanguage(['Where it began', '起源']),
        overview: inLanguage(['People, places and dates', '人物、地点与年代']),
      },
      {
        title: inLanguage(['How it works', '原理']),
        overview: inLanguage(['The idea behind it, with an example', '核心思想与例子']),
      },
      {
        title: inLanguage(['What it is used for', '应用']),
        overview: inLanguage(['Today and tomorrow', '现在与未来']),
      },
    ];
    result(tutor, { outline_preview: sub_topics, sub_topics, topic: question.content });
  },
};

const drawing = (words: string[], picture: (tutor: Tutor) => Json): Script => ({
  fits: asked(...words),
  capability: 'visualize',
  async play(tutor) {
    await tutor.say(['Here it is as a picture.', '画给你看。']);
    result(tutor, picture(tutor));
  },
});

export const chart = drawing(['chart', '图表'], ({ inLanguage }) => ({
  render_type: 'chartjs',
  response: inLanguage(['Your marks over four weeks', '四周以来的成绩']),
  analysis: { chart_type: 'line' },
  code: {
    language: 'json',
    // Written as models write it.
    content:
      "{type: 'line', data: {labels: ['1', '2', '3', '4'], datasets: [{label: '%', data: [61, 70, 74, 88], borderColor: '#4A7DE0', tension: 0.3}]}}",
  },
}));

export const picture = drawing(['drawing', '画图'], () => ({
  render_type: 'svg',
  code: {
    language: 'svg',
    content:
      '<svg viewBox="0 0 240 150" xmlns="http://www.w3.org/2000/svg"><style>.side{fill:none;stroke:#4A7DE0;stroke-width:3}</style><path class="side" d="M40 120H200L40 30Z"/><path class="side" d="M40 108h12v12"/><text x="20" y="80">a</text><text x="115" y="142">b</text><text x="128" y="68">c</text></svg>',
  },
}));

export const interactive = drawing(['interactive', '互动'], ({ inLanguage }) => ({
  render_type: 'html',
  response: inLanguage(['Move the slider and watch the square grow.', '拖动滑块，观察正方形的面积。']),
  code: {
    language: 'html',
    content:
      '<style>body{font:16px sans-serif;text-align:center}#s{display:inline-block;background:#4A7DE0}</style><p>x = <output id=x>5</output>, x² = <output id=y>25</output></p><input type=range min=1 max=12 value=5 oninput="x.value=value;y.value=value*value;s.style.width=s.style.height=value*16+\'px\'"><p><span id=s style="width:80px;height:80px"></span></p>',
  },
}));

export const animation: Script = {
  fits: asked('animation', '动画'),
  capability: 'math_animator',
  async play(tutor) {
    await tutor.pause(500);
    result(tutor, {
      response: tutor.inLanguage(['The square of a sum, piece by piece.', '一步步看懂和的平方。']),
      output_mode: 'image',
      code: {
        language: 'python',
        content: 'class Square(Scene):\n    def construct(self):\n        self.play(Create(Square()))',
      },
      artifacts: [{ type: 'image', url: '/icon.png', filename: 'square.png' }],
    });
  },
};

/** The tutor wants to know something before it goes on. */
export const question: Script = {
  fits: asked('ask me', '先问我'),
  async play({ inLanguage, ask, say }) {
    const reply = await ask({
      intro: inLanguage(['Two questions first:', '先回答两个问题：']),
      questions: [
        {
          id: 'level',
          prompt: inLanguage(['How well do you know $f(x)$?', '你对 $f(x)$ 有多熟悉？']),
          options: [
            inLanguage(['Not at all', '完全不熟']),
            {
              label: inLanguage(['A little', '略知一二']),
              description: inLanguage(['I can read a graph', '会看图像']),
            },
          ],
        },
        {
          id: 'goal',
          prompt: inLanguage(['What is it for?', '学它是为了什么？']),
          multi_select: true,
          options: [inLanguage(['An exam', '考试']), inLanguage(['My own interest', '兴趣'])],
        },
      ],
    });
    const said = reply.answers.flatMap(({ text }) => text || []).join(', ') || reply.text || '–';
    await say([
      `Thank you. You said: **${said}**. Then let us begin with a picture.`,
      `谢谢！你的回答是：**${said}**。那我们从图像开始。`,
    ]);
  },
};

/** One card after the other. A reply that comes once more would answer the second, too. */
export const twoQuestions: Script = {
  fits: asked('ask me twice', '问我两次'),
  async play({ inLanguage, ask, say }) {
    const choose = async (prompt: TextPair, options: TextPair[]) => {
      const question = { id: 'choice', prompt: inLanguage(prompt), options: options.map(inLanguage) };
      const { answers, text } = await ask({ questions: [question] });
      return answers[0]?.text ?? text;
    };
    const subject = await choose(
      ['Which subject?', '哪个科目？'],
      [
        ['Algebra', '代数'],
        ['Geometry', '几何'],
      ],
    );
    const pace = await choose(
      ['How fast?', '进度多快？'],
      [
        ['Slowly', '慢一点'],
        ['Quickly', '快一点'],
      ],
    );
    await say([`${subject}, ${pace}.`, `${subject}，${pace}。`]);
  },
};

/** Explains a little, asks, grades, and asks again. */
export const guidedLearning: Script = {
  fits: ({ capability }) => capability === 'mastery_path',
  async play({ question: { command }, lesson, inLanguage, tell, say }) {
    const report = (payload: Json) => tell({ type: 'tool_result', metadata: { tool_metadata: payload } });
    const answer = command.mastery_answer as { question_id: string; text: string } | undefined;
    const skip = command.mastery_skip as { question_id: string } | undefined;
    const number = Number((answer ?? skip)?.question_id.replace('step_', '') ?? 0);

    if (answer) {
      const is_correct = answer.text === 'B' || /2/.test(answer.text);
      const result = { question_id: answer.question_id, is_correct, learner_answer: answer.text };
      report({ mastery_grade: { result: { ...result, correct_label: 'B', explanation: '' } } });
      lesson()?.grade(answer.question_id, answer.text, is_correct);
      await say(
        is_correct
          ? ['Exactly! ', '完全正确！']
          : ['Not quite: look at the power again. ', '还差一点，再看看指数。'],
      );
    } else if (skip) {
      report({ mastery_skip_question: { skipped: true, question_id: skip.question_id } });
      lesson()?.skip();
      await say(['Then let us go on. ', '那我们继续。']);
    } else {
      await say(['A derivative tells how fast something changes. ', '导数告诉我们事物变化得有多快。']);
    }
    const prompt = inLanguage([
      `What is the slope of $f(x) = x^2$ at $x = ${number + 1}$?`,
      `$f(x) = x^2$ 在 $x = ${number + 1}$ 处的斜率是多少？`,
    ]);
    const options = { A: `$${number + 1}$`, B: `$${2 * (number + 1)}$` };
    lesson()?.ask({ prompt, options, correct_answer: 'B' });
    report({
      mastery_question: {
        question_id: `step_${number + 1}`,
        prompt,
        question_type: 'choice',
        objective: { name: lesson()?.name ?? inLanguage(['Slopes', '斜率']) },
        difficulty: 'easy',
        options: Object.entries(options).map(([label, body]) => ({ label, body })),
      },
    });
    await say(['Now it is your turn.', '现在轮到你了。']);
  },
};
