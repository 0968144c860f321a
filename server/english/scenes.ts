/** What can be talked about and read along, by level. */
interface Scene {
  id: number;
  kind: 'scene' | 'exam';
  level: string;
  scene_id: string;
  title: string;
  level_variant: string;
  task_points: { goal: string; triggers: string[] }[];
  role_card: { setting: string; ai: string };
  /** For those that are read along. */
  band?: string;
  materials: string;
}

const cafe = {
  task_points: [
    { goal: 'Order something to drink', triggers: ["I'd like", 'Could I have'] },
    { goal: 'Ask what the cake is made of', triggers: ['What is it made of', 'Is there any'] },
    { goal: 'Pay, and say goodbye', triggers: ['How much is it', 'Keep the change'] },
  ],
  role_card: { setting: 'A small café near the school, after class', ai: 'a friendly waiter' },
};
const talk = {
  task_points: [
    { goal: 'Say hello and how you are', triggers: ['Nice to meet you', "I'm fine"] },
    { goal: 'Tell what you think, and why', triggers: ['I think', 'because'] },
    { goal: 'Ask a question back', triggers: ['What about you', 'Do you also'] },
  ],
  role_card: { setting: 'The two of you have ten minutes', ai: 'someone who is glad to listen' },
};
const talks: [level: string, titles: string[]][] = [
  ['primary', ['My family·A1', 'At the zoo·A1']],
  ['junior', ['Making a new friend·A2', 'Lost in the city·A2#2', 'A weekend plan·A2']],
  ['senior', ['At the café·B1', 'Joining a club·B1', 'A school trip that needs a lot of planning·B1#3']],
  ['adult', ['A job interview·C1']],
];
const exams: [exam: string, titles: string[]][] = [
  ['zhongkao', ['Describe a picture', 'My hometown']],
  ['cet', ['University life', 'Online learning: its good and its bad sides']],
];

const sentences: Record<string, [en: string, focus: string[]][]> = {
  intro: [
    ['I think it is three.', ['th']],
    ['We walk to school every day.', ['w']],
    ['She sells fresh fish.', ['sh', 's']],
  ],
  core: [
    ['The weather was better than we thought.', ['th', 'w']],
    ['He has never been there with his brother.', ['th', 'v']],
  ],
  challenge: [['Although the path was narrow, nobody thought of turning back.', ['th']]],
};

const sets = Object.entries(sentences).flatMap(([band, rows]) =>
  ['senior', 'junior'].flatMap((level) =>
    [0, 1, 2].map((index) => {
      // Each set begins with another sentence.
      const own = [...rows.slice(index % rows.length), ...rows.slice(0, index % rows.length)];
      const sent_meta = own.map(([en, focus]) => ({ en, D: 1, topic: 'daily', focus }));
      return { band, level, scene_id: `${level}_${band}_0${80 + index}`, sent_meta };
    }),
  ),
);

const plain = {
  title: '',
  level_variant: '',
  task_points: [],
  role_card: { setting: '', ai: '' },
  materials: '',
};

export const scenes: Scene[] = [
  ...talks.flatMap(([level, titles]) =>
    titles.map((title, index) => ({
      ...plain,
      ...(title.startsWith('At the café') ? cafe : talk),
      kind: 'scene' as const,
      level,
      title,
      level_variant: title.replace(/.*·|#.*/g, ''),
      scene_id: `${level}_talk_${index}`,
    })),
  ),
  ...exams.flatMap(([level, titles]) =>
    titles.map((title, index) => ({
      ...plain,
      ...talk,
      role_card: { setting: 'The oral exam', ai: 'the examiner' },
      kind: 'exam' as const,
      level,
      title,
      scene_id: `${level}_0${index}`,
    })),
  ),
  ...sets.map(({ sent_meta, ...set }) => ({
    ...plain,
    ...set,
    kind: 'scene' as const,
    materials: JSON.stringify({ sentences: sent_meta.map(({ en }) => en), sent_meta }),
  })),
].map((scene, index) => ({ id: index + 1, ...scene }));

/** Sentences of a level that practise a sound. */
export function findSentences(level: string, focus: string, size: number) {
  const known = scenes.some((scene) => scene.band && scene.level === level);
  const rows = known ? Object.values(sentences).flat() : [];
  return rows
    .filter(([, sounds]) => sounds.includes(focus))
    .slice(0, size)
    .map(([en, sounds]) => ({ en, focus: sounds }));
}
