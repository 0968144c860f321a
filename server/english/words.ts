import type { TextPair } from '../requests';

export interface Word {
  word_id: number;
  word: string;
  phonetic_uk: string;
  phonetic_us: string;
  pos: string;
  definition_zh: string;
  examples: { en: string; zh: string }[];
  /** A text, or a record with its translation. */
  collocations: (string | { en: string; zh: string })[];
  /** A word, a record, or a record written into a text. */
  confusables: unknown[];
}

export interface Bank {
  id: number;
  slug: string;
  title: TextPair;
  type: 'standard' | 'subject' | 'scene';
  grp?: TextPair;
  default_pick?: boolean;
  words: Word[];
}

type Spoken = string | [uk: string, us: string];
type Extra = Partial<Pick<Word, 'collocations' | 'confusables'>>;

let lastWord = 0;

function newWord(
  word: string,
  spoken: Spoken,
  [pos, definition_zh]: [pos: string, definition: string],
  [en, zh]: [en: string, zh: string],
  { collocations = [], confusables = [] }: Extra = {},
): Word {
  const [phonetic_uk, phonetic_us] = typeof spoken === 'string' ? [spoken, spoken] : spoken;
  const texts = { pos, definition_zh, examples: [{ en, zh }], collocations, confusables };
  return { word_id: (lastWord += 1), word, phonetic_uk, phonetic_us, ...texts };
}

const core = [
  newWord(
    'journey',
    ['ˈdʒɜːni', 'ˈdʒɜːrni'],
    ['n', 'n. 旅行；旅程\nv. 旅行'],
    ['The journey to the coast took four hours.', '去海边的旅程花了四个小时。'],
    {
      collocations: [{ en: 'make a journey', zh: '去旅行' }, 'a long journey'],
      confusables: [
        { word: 'trip', note: 'journey 强调路程本身，常较长；trip 指一次往返的短途出行。' },
        'travel',
      ],
    },
  ),
  newWord(
    'receive',
    'rɪˈsiːv',
    ['v', 'v. 收到；接到'],
    ['Did you receive my letter?', '你收到我的信了吗？'],
    {
      collocations: [{ en: 'receive a letter', zh: '收到来信' }],
      confusables: ["{'word': 'accept', 'note': 'receive 只是收到，accept 是愿意接受。'}"],
    },
  ),
  newWord(
    'affect',
    'əˈfekt',
    ['v', 'v. 影响；感动'],
    ['The weather affects how we feel.', '天气会影响我们的心情。'],
    { confusables: ['{"word": "effect", "note": "affect 多作动词，effect 多作名词。"}'] },
  ),
  newWord(
    'decision',
    'dɪˈsɪʒn',
    ['n', 'n. 决定；决心'],
    ['She made a brave decision.', '她做了一个勇敢的决定。'],
    { collocations: [{ en: 'make a decision', zh: '做决定' }] },
  ),
  newWord(
    'environment',
    ['ɪnˈvaɪrənmənt', 'ɪnˈvaɪrənmənt'],
    ['n', 'n. 环境；自然环境'],
    ['We must protect the environment.', '我们必须保护环境。'],
  ),
  newWord(
    'surprise',
    ['səˈpraɪz', 'sərˈpraɪz'],
    ['n', 'n. 惊奇；惊喜\nv. 使惊讶'],
    ['What a nice surprise!', '真是个惊喜！'],
  ),
  newWord(
    'quiet',
    'ˈkwaɪət',
    ['adj', 'adj. 安静的；平静的'],
    ['Please be quiet in the library.', '在图书馆请保持安静。'],
    {
      confusables: ['quite'],
    },
  ),
  newWord(
    'improve',
    'ɪmˈpruːv',
    ['v', 'v. 改进；提高'],
    ['Reading aloud improves your English.', '朗读能提高你的英语。'],
  ),
];

const school = [
  newWord('pencil', 'ˈpensl', ['n', 'n. 铅笔'], ['May I borrow your pencil?', '我可以借用你的铅笔吗？']),
  newWord(
    'homework',
    ['ˈhəʊmwɜːk', 'ˈhoʊmwɜːrk'],
    ['n', 'n. 家庭作业'],
    ['I do my homework after dinner.', '我晚饭后做作业。'],
  ),
  newWord(
    'playground',
    'ˈpleɪɡraʊnd',
    ['n', 'n. 操场；游乐场'],
    ['The children are running in the playground.', '孩子们在操场上奔跑。'],
  ),
];

const maths = [
  newWord(
    'fraction',
    'ˈfrækʃn',
    ['n', 'n. 分数；小部分'],
    ['One half is a fraction.', '二分之一是一个分数。'],
  ),
  newWord(
    'equation',
    'ɪˈkweɪʒn',
    ['n', 'n. 方程；等式'],
    ['Solve the equation for x.', '解这个关于 x 的方程。'],
  ),
  newWord('triangle', 'ˈtraɪæŋɡl', ['n', 'n. 三角形'], ['A triangle has three sides.', '三角形有三条边。']),
];

const science = [
  newWord(
    'gravity',
    'ˈɡrævəti',
    ['n', 'n. 重力；地心引力'],
    ['Gravity pulls things down.', '重力把物体向下拉。'],
  ),
  newWord(
    'oxygen',
    ['ˈɒksɪdʒən', 'ˈɑːksɪdʒən'],
    ['n', 'n. 氧气'],
    ['We breathe in oxygen.', '我们吸入氧气。'],
  ),
];

const airport = [
  newWord(
    'passport',
    ['ˈpɑːspɔːt', 'ˈpæspɔːrt'],
    ['n', 'n. 护照'],
    ['Show me your passport, please.', '请出示您的护照。'],
  ),
  newWord('luggage', 'ˈlʌɡɪdʒ', ['n', 'n. 行李'], ['My luggage is very heavy.', '我的行李很重。']),
  newWord(
    'delay',
    'dɪˈleɪ',
    ['v', 'v. 延误；推迟\nn. 延误'],
    ['The flight was delayed by fog.', '航班因大雾延误。'],
  ),
];

const restaurant = [
  newWord('menu', 'ˈmenjuː', ['n', 'n. 菜单'], ['Could I see the menu?', '我可以看一下菜单吗？']),
  newWord('delicious', 'dɪˈlɪʃəs', ['adj', 'adj. 美味的'], ['The soup is delicious.', '这汤很美味。']),
];

const groups = { science: ['Science', '理科'], travel: ['On the way', '出行'] } as const;

export const banks: readonly Bank[] = [
  {
    id: 1,
    slug: 'primary-core',
    title: ['Primary school words', '小学核心词汇'],
    type: 'standard',
    words: school,
  },
  {
    id: 2,
    slug: 'junior-core',
    title: ['Junior high words', '初中核心词汇'],
    type: 'standard',
    default_pick: true,
    words: core,
  },
  {
    id: 3,
    slug: 'maths',
    title: ['Maths', '数学英语'],
    type: 'subject',
    grp: groups.science,
    words: maths,
  },
  {
    id: 4,
    slug: 'science',
    title: ['Nature', '自然科学英语'],
    type: 'subject',
    grp: groups.science,
    words: science,
  },
  {
    id: 5,
    slug: 'airport',
    title: ['At the airport', '机场'],
    type: 'scene',
    grp: groups.travel,
    words: airport,
  },
  {
    id: 6,
    slug: 'restaurant',
    title: ['In a restaurant', '餐厅'],
    type: 'scene',
    grp: groups.travel,
    words: restaurant,
  },
];

export const allWords: readonly Word[] = banks.flatMap(({ words }) => words);
