/*
 * Supplies the knowledge bases that a demo world can start with: private notes, one base given by
 * a teacher and three published ones. The notes and published bases are built by functions that
 * take `say`, which picks one text of each pair, so they come out in one language per call.
 * `sampleReader` is a plain constant with fixed Chinese text, and its age is reckoned once, when
 * the module loads, whereas the functions reckon theirs at each call.
 */
import type { TextPair } from '../requests';
import type { KnowledgeBase } from './bases';

type Say = (pair: TextPair) => string;
/**
 * No sample carries an id, so the code that stores one has to supply it. `sampleNotes` leaves out
 * owner and creator too.
 */
type Sample = Omit<KnowledgeBase, 'id'>;

/**
 * In milliseconds, the unit of `Date.now()`: subtracting `2 * dayMs` gives the same time of day 48
 * hours ago.
 */
const dayMs = 24 * 3600 * 1000;

/**
 * Only the file name is derived, so `浮力` becomes `浮力.md`; a heading has to be in `content`
 * already.
 */
const note = (name: string, content: string) => ({ name: `${name}.md`, type: 'text/markdown', content });

/** What a person has gathered. */
export const sampleNotes = (say: Say): Omit<Sample, 'owner' | 'creator'>[] => [
  {
    name: say(['Maths notes, term 1', '数学上学期笔记']),
    description: say(['What we did in class, chapter by chapter', '按章节整理的课堂笔记']),
    is_public: false,
    indexedAt: Date.now() - 2 * dayMs,
    files: [
      note(
        say(['Quadratic functions', '二次函数']),
        say([
          '# Quadratic functions\n\nThe graph of y = ax² + bx + c is a parabola.\n\nIts axis is x = −b / 2a.',
          '# 二次函数\n\ny = ax² + bx + c 的图像是抛物线。\n\n对称轴是 x = −b / 2a。',
        ]),
      ),
      note(
        say(['Similar triangles', '相似三角形']),
        say([
          '# Similar triangles\n\nTwo equal angles are enough: the triangles are then similar.',
          '# 相似三角形\n\n两角分别相等的两个三角形相似。',
        ]),
      ),
    ],
  },
  {
    name: say(['Geography, last year', '去年的地理资料']),
    description: '',
    is_public: false,
    indexedAt: Date.now() - 300 * dayMs,
    isOutdated: true,
    files: [
      note(
        say(['Monsoons', '季风']),
        say(['# Monsoons\n\nIn summer the wind blows from the sea.', '# 季风\n\n夏季风从海洋吹向陆地。']),
      ),
    ],
  },
];

/** What the teacher of class 8.3 has given to a student, by this name. */
export const sampleReader: Sample = {
  owner: 1002,
  creator: '周老师',
  name: '八年级三班物理资料',
  description: '本学期实验的阅读材料',
  is_public: false,
  indexedAt: Date.now() - 9 * dayMs,
  files: [note('浮力', '# 浮力\n\n浸在水中的物体受到向上的浮力，大小等于它排开的水的重力。')],
};

/** What others have published. */
export const samplePublicBases = (say: Say): Sample[] =>
  [
    {
      creator: say(['Beijing No. 8 reading club', '北京八中读书会']),
      name: say(['Classical Chinese, years 7 to 9', '初中文言文精讲']),
      description: say(['Forty texts with notes on every hard word', '四十篇课内文言文，逐字注释难词']),
      file: say(['The Old Toper’s Pavilion', '醉翁亭记']),
    },
    {
      creator: say(['Lin Yue', '林悦']),
      name: say(['1,600 words for the senior exam', '中考英语 1600 词']),
      description: say(['With one sentence for each word', '每个单词配一个例句']),
      file: say(['Words A to F', '单词 A 到 F']),
    },
    {
      creator: say(['Experiments at home', '在家做实验']),
      name: say(['Chemistry from the kitchen', '厨房里的化学']),
      description: '',
      file: say(['Red cabbage as an indicator', '紫甘蓝指示剂']),
    },
  ].map(({ file, ...base }) => ({
    ...base,
    owner: 0,
    is_public: true,
    indexedAt: Date.now() - 30 * dayMs,
    files: [note(file, `# ${file}`)],
  }));
