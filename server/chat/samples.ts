/*
 * Gives each new person four earlier chats in their language, once. `welcomeWithChats` walks
 * through the samples and has `makeChat` store each with a time in the past. The set of welcomed
 * people lives in the world, so chats that someone deletes do not come back on the next visit.
 */
import { beginsWithNothing } from '../people';
import type { TextPair } from '../requests';
import type { World } from '../world';
import { makeChat } from './sessions';

/**
 * In seconds, like the times of the chats.
 */
const day = 24 * 3600;

/** The first time someone comes, there are a few earlier chats, the newest first. */
export function welcomeWithChats(world: World, owner: number, inLanguage: (pair: TextPair) => string) {
  // People who are meant to begin with nothing are not marked as welcomed.
  if (world.chats.welcomed.has(owner) || beginsWithNothing(owner)) return;
  world.chats.welcomed.add(owner);
  const now = Date.now() / 1000;
  for (const [index, { title, texts }] of samples.entries()) {
    // Ages grow with the square of the position: 0.04, 1.44, 4.84 and 10.24 days, so the first is
    // under an hour old and the samples stay sorted newest first.
    const age = (index + 0.2) ** 2 * day;
    makeChat(world, owner, inLanguage(title), texts.map(inLanguage), now - age);
  }
}

/** Chats of any length. */
const practice = (questions: number): TextPair[] =>
  Array.from({ length: questions }, (_, index) => {
    // The first factor rises from 3; the second stays between 2 and 11 and takes ten different
    // values before it repeats. The first three questions are 3 × 2, 4 × 9 and 5 × 6.
    const [a, b] = [index + 3, ((index * 7) % 10) + 2];
    return [
      [`What is ${a} × ${b}?`, `${a} × ${b} 等于多少？`],
      [
        `$${a} \\times ${b} = ${a * b}$. You can also count ${b} steps of ${a}.`,
        `$${a} \\times ${b} = ${a * b}$。也可以把 ${a} 连加 ${b} 次。`,
      ],
    ] satisfies TextPair[];
  }).flat();

/**
 * Texts must alternate, question first, because `makeChat` gives even positions to the person and
 * odd ones to the assistant. The 30 practice questions thus make 60 messages.
 */
const samples: { title: TextPair; texts: TextPair[] }[] = [
  {
    title: ['Why the sky is blue', '天空为什么是蓝色的'],
    texts: [
      ['Why is the sky blue?', '天空为什么是蓝色的？'],
      [
        'Sunlight holds all colours. The air scatters short waves much more than long ones: the strength grows with $\\frac{1}{\\lambda^4}$. So blue light reaches your eyes from everywhere, and the rest comes straight from the sun.',
        '阳光包含所有颜色。空气对短波的散射比长波强得多，强度与 $\\frac{1}{\\lambda^4}$ 成正比。所以蓝光从四面八方进入你的眼睛，其余的光则直接来自太阳。',
      ],
      ['And why is the evening red?', '那傍晚为什么是红色的？'],
      [
        'In the evening the light takes a longer way through the air. The blue is scattered away before it reaches you, and **red and orange remain**.',
        '傍晚时，阳光穿过大气的路程更长。蓝光在到达你之前就被散射掉了，**剩下红色和橙色**。',
      ],
    ],
  },
  {
    title: ['Times tables, 30 questions', '乘法口诀练习 30 题'],
    texts: practice(30),
  },
  {
    title: ['“Affect” or “effect”?', '“的”“地”“得”怎么区分？'],
    texts: [
      ['When do I write affect, and when effect?', '“的”“地”“得”分别什么时候用？'],
      [
        '**Affect** is mostly a verb: *Rain affects the harvest.*\n\n**Effect** is mostly a noun: *The effect was small.*',
        '名词前面用**的**：*美丽的花园*\n\n动词前面用**地**：*高兴地唱歌*\n\n动词后面用**得**：*跑得很快*',
      ],
    ],
  },
  {
    title: ['Photosynthesis in one picture', '一张图看懂光合作用'],
    texts: [
      ['Show me photosynthesis in one line.', '用一行式子说明光合作用。'],
      [
        '$$6\\,CO_2 + 6\\,H_2O \\xrightarrow{\\text{light}} C_6H_{12}O_6 + 6\\,O_2$$\n\nThe plant takes in carbon dioxide and water, and gives off oxygen.',
        '$$6\\,CO_2 + 6\\,H_2O \\xrightarrow{\\text{光}} C_6H_{12}O_6 + 6\\,O_2$$\n\n植物吸收二氧化碳和水，放出氧气。',
      ],
    ],
  },
];
