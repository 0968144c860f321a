/*
 * Gives a new memory its first content in the reader's language: surfaces with entities, a log of
 * changes and changes still pending, and documents in Markdown. Entities are derived from the log
 * instead of being written out again, so the two agree. The documents use the keys and line forms
 * on which the lookup, the removal of an entry and the runs depend.
 */
import type { TextPair } from '../requests';
import type { Change, Surface } from '.';

type Say = (text: TextPair) => string;

/** As long as the ids of the entries of a document have to be, and without letters that look like digits. */
export const entryId = (count: number) => `m_${String(count).padStart(26, '0')}`;

/** What the app's parts remember at first. The others are empty. */
export function sampleSurfaces(say: Say): [string, Surface][] {
  const change = (kind: Change['kind'], id: string, label: TextPair, content: TextPair, ts: string) => ({
    kind,
    entity_id: id,
    label: say(label),
    content: say(content),
    ts,
  });
  // Newest first, as a refresh keeps the log.
  const history = [
    change(
      'added',
      'chat-1',
      ['Vertex of a parabola', '抛物线的顶点'],
      [
        'Asked three times how to read the vertex off $y = a(x - h)^2 + k$, and took the sign of h the wrong way round twice. A drawing helped more than the formula.',
        '三次问到如何从 $y = a(x - h)^2 + k$ 读出顶点，有两次把 h 的符号看反了。画图比公式更有帮助。',
      ],
      '2026-12-18 19:42',
    ),
    change(
      'added',
      'chat-2',
      ['Likes examples from football', '喜欢足球的例子'],
      [
        'Understands speed and angles faster with a ball in the air.',
        '用空中的足球讲速度和角度，理解得更快。',
      ],
      '2026-12-16 20:05',
    ),
    change(
      'added',
      'chat-3',
      ['Fractions', '分数'],
      ['Adds fractions with different denominators without help.', '能独立完成异分母分数加法。'],
      '2026-12-12 18:30',
    ),
  ];
  // Oldest first, and one change of each kind. Two of them refer to entities of the history by id,
  // so a refresh moves chat-2 to the front and takes out chat-3.
  const pending = [
    change(
      'added',
      'chat-4',
      ['Exam on 8 January', '1 月 8 日考试'],
      ['Has a maths exam on 8 January: functions and triangles.', '1 月 8 日有数学考试：函数和三角形。'],
      '2026-12-22 21:10',
    ),
    change(
      'modified',
      'chat-2',
      ['Likes examples from football', '喜欢足球的例子'],
      ['Likes examples from football, and lately from basketball.', '喜欢足球的例子，最近也喜欢篮球的。'],
      '2026-12-22 21:14',
    ),
    change('removed', 'chat-3', ['Fractions', '分数'], ['', ''], '2026-12-22 21:15'),
  ];
  const quiz = [
    change(
      'added',
      'quiz-1',
      ['Similar triangles', '相似三角形'],
      ['4 of 6 right. Mixes up the order of the corners.', '6 题对 4 题，容易弄错对应顶点的顺序。'],
      '2026-12-20 17:02',
    ),
  ];
  // Fits a log in which every change adds something new, as here: it would turn a removal into an
  // entity too, and a changed entity into two.
  const entitiesOf = (changes: Change[]) =>
    changes.map(({ entity_id: id, label, content, ts }) => ({ id, label, content, ts }));
  return [
    ['chat', { entities: entitiesOf(history), changes: history, pending }],
    ['quiz', { entities: entitiesOf(quiz), changes: quiz, pending: [] }],
  ];
}

/** The documents that were written so far, by layer and key. */
export function sampleDocs(say: Say): [string, string][] {
  // An entry starts its line with a dash and a space, by which the removal of an entry and the
  // search for repeated ones know it. In L2/chat the entry about long problems stands twice, with
  // different marks at the end; a dedup run cuts the marks off before comparing, and so drops the
  // second. The last document, L3/scope, belongs to the key whose runs end in an error.
  return [
    [
      'L2/chat',
      say([
        `# What the chats tell

## Strengths
- Explains a solution in own words once it is found [^a] <!-- ${entryId(1)} -->
- Keeps going when a problem takes long [^a], [^b] <!-- ${entryId(2)} -->

## To practise
- Takes the sign of h in the vertex form the wrong way round, most of all when the bracket holds a plus. Draws the parabola first when reminded, and then gets it right nearly every time, also without a second hint. [^b] <!-- ${entryId(3)} -->
- Keeps going when a problem takes long [^${entryId(4)}]

[^a]: Chat of 12 December
[^b]: Chat of 18 December
`,
        `# 对话里看到的

## 优势
- 解出题后能用自己的话讲清思路 [^a] <!-- ${entryId(1)} -->
- 遇到难题能坚持思考 [^a], [^b] <!-- ${entryId(2)} -->

## 需要练习
- 在顶点式中经常把 h 的符号看反，括号里是加号时尤其如此。提醒后会先画出抛物线，然后几乎每次都能做对，也不再需要第二次提示；不过考试时间紧张时，又会跳过画图这一步，直接写出答案，于是同样的错误再次出现。 [^b] <!-- ${entryId(3)} -->
- 遇到难题能坚持思考 [^${entryId(4)}]

[^a]: 12 月 12 日的对话
[^b]: 12 月 18 日的对话
`,
      ]),
    ],
    [
      'L3/profile',
      say([
        `# Profile
- In grade 9, learns mostly in the evening <!-- ${entryId(5)} -->
- Wants to study engineering <!-- ${entryId(6)} -->
`,
        `# 画像
- 初三学生，多在晚上学习 <!-- ${entryId(5)} -->
- 想学工程专业 <!-- ${entryId(6)} -->
`,
      ]),
    ],
    [
      'L3/scope',
      say([
        `- Quadratic functions, triangles, fractions <!-- ${entryId(7)} -->\n`,
        `- 二次函数、三角形、分数 <!-- ${entryId(7)} -->\n`,
      ]),
    ],
  ];
}
