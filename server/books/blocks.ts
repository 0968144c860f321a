import type { TextPair } from '../requests';

export interface Block {
  id: string;
  type: string;
  status: string;
  error?: string;
  payload: Record<string, unknown>;
}

type Say = (pair: TextPair) => string;

const raw = String.raw;

/** The first chapter has one of everything, the others are to be read and tried. */
export const chapterBlocks = (chapter: number): string[] =>
  chapter === 0 ? Object.keys(payloads) : ['text', 'callout', 'section', 'figure', 'quiz', 'flash_cards'];

export const bookBlock = (id: string, kind: string, topic: string, say: Say): Block => ({
  id,
  type: kind === 'chart' || kind === 'diagram' ? 'figure' : kind,
  status: 'ready',
  payload: payloads[kind]?.(say, topic) ?? {},
});

const payloads: Record<string, (say: Say, topic: string) => Record<string, unknown>> = {
  text: (say, topic) => ({
    content: say([
      raw`## ${topic}

Hold your hand in front of a lamp. The closer it is to the lamp, the **larger** its shadow. Light travels in straight lines, so the edges of your hand draw the edges of the shadow.

If the hand is at distance $a$ and the wall at distance $b$, the shadow is $\frac{b}{a}$ times as large:

$$h' = \frac{b}{a} \cdot h$$`,
      raw`## ${topic}

把手放在台灯前面，手离灯越近，影子就越**大**。光沿直线传播，所以手的边缘决定了影子的边缘。

如果手到灯的距离是 $a$，墙到灯的距离是 $b$，影子就是手的 $\frac{b}{a}$ 倍：

$$h' = \frac{b}{a} \cdot h$$`,
    ]),
  }),
  callout: (say) => ({
    label: say(['Try it', '动手试试']),
    body: say([
      'Take a torch into a dark room and move your hand **slowly** towards it.',
      '在暗处打开手电筒，把手**慢慢**靠近它。',
    ]),
  }),
  section: (say) => ({
    intro: say(['Shadows have two parts.', '影子分为两部分。']),
    subsections: [
      {
        body: say([
          '**The umbra** is dark: no light of the lamp gets there.',
          '**本影**最暗：灯光完全照不到。',
        ]),
        focus: [say(['Small lamps have sharp shadows', '光源越小，影子越清晰'])],
      },
      {
        body: say([
          '**The penumbra** is grey: a part of the lamp is still to be seen from there.',
          '**半影**较浅：从那里还能看到一部分灯。',
        ]),
        focus: [],
      },
    ],
    key_takeaway: say(['A shadow is a place that less light reaches.', '影子就是光较少到达的地方。']),
  }),
  code: (say) => ({
    language: 'JavaScript',
    code: 'const shadow = (hand, a, b) => (b / a) * hand;\n\nshadow(18, 50, 200); // 72',
    explanation: say(['The same rule as a short program.', '同一条规律，写成一小段程序。']),
  }),
  figure: (say) => ({
    code: {
      language: 'svg',
      content: `<svg viewBox="0 0 320 140" xmlns="http://www.w3.org/2000/svg"><g class="c-amber"><circle cx="40" cy="70" r="18"/><text x="40" y="70" text-anchor="middle" class="ts">${say(['lamp', '灯'])}</text></g><path class="leader" d="M40 70 300 10M40 70 300 130"/><rect class="c-blue" x="150" y="45" width="12" height="50" rx="3"/><path class="arr" d="M180 70h90"/><rect class="box" x="298" y="6" width="12" height="128"/><text class="t" x="156" y="116" text-anchor="middle">${say(['hand', '手'])}</text></svg>`,
    },
    render_type: 'svg',
    description: say(['The nearer the hand, the larger the shadow', '手离灯越近，影子越大']),
  }),
  chart: (say) => ({
    code: {
      language: 'js',
      // Written as models write it, with a function that nobody runs.
      content: `{type: 'bar', data: {labels: ['20', '40', '60', '80'], datasets: [{label: '${say(['Shadow in cm', '影子（厘米）'])}', data: [180, 90, 60, 45], backgroundColor: '#4A7DE0'}]}, options: {scales: {y: {ticks: {callback: function (value) { return value + ' cm'; }}}}}}`,
    },
    description: say(['Shadow of a hand, by its distance to the lamp', '手到灯的距离与影子的大小']),
  }),
  diagram: (say) => ({
    code: {
      language: 'mermaid',
      content: `graph LR\n  a["${say(['Lamp', '灯'])}"] --> b["${say(['Hand', '手'])}"] --> c["${say(['Shadow', '影子'])}"]`,
    },
  }),
  interactive: (say) => ({
    code: {
      content: `<style>body{font:16px sans-serif;text-align:center}#s{display:inline-block;background:#344054;border-radius:50%}</style><p>${say(['Distance', '距离'])}: <output id=x>40</output> cm</p><input type=range min=20 max=80 value=40 aria-label="${say(['Distance', '距离'])}" oninput="x.value=value;s.style.width=s.style.height=3600/value+'px'"><p><span id=s style="width:90px;height:90px"></span></p>`,
    },
  }),
  animation: (say) => ({
    artifacts: [{ url: '/icon.png', content_type: 'image/png' }],
    summary: say(['The shadow grows and shrinks', '影子变大又变小']),
  }),
  concept_graph: (say) => ({
    code: {
      content: `graph TD\n  a["${say(['Light', '光'])}"] --> b["${say(['Straight lines', '直线传播'])}"]\n  b --> c["${say(['Shadow', '影子'])}"]\n  b --> d["${say(['Pinhole camera', '小孔成像'])}"]`,
    },
  }),
  quiz: (say) => ({
    questions: [
      {
        question: say([
          'The hand is 50 cm from the lamp and the wall 200 cm. How large is the shadow of an 18 cm hand?',
          '手离灯 50 厘米，墙离灯 200 厘米，18 厘米的手影子有多大？',
        ]),
        options: { A: '$36$ cm', B: '$72$ cm', C: '$18$ cm' },
        correct_answer: 'b',
        explanation: say(['$\\frac{200}{50} = 4$ times as large.', '放大了 $\\frac{200}{50} = 4$ 倍。']),
        difficulty: 'medium',
      },
      {
        question: say(['Which lamp gives the sharpest shadow?', '哪种灯的影子最清晰？']),
        options: {
          A: say(['A large soft one', '大而柔和的灯']),
          B: say(['A tiny bright one', '小而明亮的灯']),
        },
        correct_answer: 'B',
        explanation: '',
        difficulty: 'easy',
      },
    ],
  }),
  flash_cards: (say) => ({
    cards: [
      {
        front: say(['What is an umbra?', '什么是本影？']),
        back: say(['The part that no light reaches', '光完全照不到的部分']),
      },
      {
        front: say(['How does light travel?', '光如何传播？']),
        back: say(['In straight lines', '沿直线传播']),
      },
      {
        question: say(['Who casts a shadow?', '什么会有影子？']),
        answer: say(['All that is not clear', '一切不透明的物体']),
      },
    ],
  }),
  timeline: () => ({}),
  deep_dive: () => ({}),
  user_note: (say) => ({ text: say(['My own note: ask about eclipses.', '我的笔记：问问日食是怎么回事。']) }),
};
