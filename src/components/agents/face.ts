import { EMOJI_ICON_MAP } from '@/components/ui/emojiIcons';
import type { IconName } from '@/components/ui/Icon';

const AVATAR_FACES: readonly IconName[] = [
  'bot',
  'owl',
  'star',
  'zap',
  'sparkles',
  'rocket',
  'graduationCap',
  'lightbulb',
  'sun',
  'moon',
];

type Gradient = readonly [string, string];

const AVATAR_GRADIENTS: readonly Gradient[] = [
  ['#6366F1', '#8B5CF6'],
  ['#0EA5E9', '#6366F1'],
  ['#14B8A6', '#0EA5E9'],
  ['#10B981', '#14B8A6'],
  ['#F59E0B', '#F97316'],
  ['#F43F5E', '#EC4899'],
  ['#8B5CF6', '#D946EF'],
  ['#3B82F6', '#06B6D4'],
  ['#84CC16', '#10B981'],
  ['#A855F7', '#6366F1'],
];

/** The first that finds a word of its own anywhere in a name decides. */
const SUBJECT_ICON_RULES: readonly (readonly [RegExp, IconName])[] = [
  [/数学|算术|几何|math/i, 'calculator'],
  [/物理|力学|量子|天文|physics/i, 'atom'],
  [/化学|分子|reaction|chemistry/i, 'flask'],
  [/生物|生态|生命|biology/i, 'sprout'],
  [/编程|代码|python|java|算法|计算机|信息|code|dev/i, 'code'],
  [/历史|history/i, 'bookOpen'],
  [/地理|geography/i, 'globe'],
  [/艺术|美术|绘画|design|art/i, 'palette'],
  [/音乐|钢琴|music/i, 'music'],
  [/考试|备考|提分|target|exam/i, 'target'],
  [/研究|科研|论文|学术|research/i, 'microscope'],
  [/阅读|文学|literature/i, 'bookOpen'],
  [/英语|口语|写作|语法|english|language/i, 'messageCircle'],
  [/语文|中文/, 'bookOpen'],
  [/文/, 'messageCircle'],
];

/** The 32-bit hash of that name, over the UTF-16 units of a text. */
export function fnv1a(text: string): number {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index += 1) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return hash >>> 0;
}

/** One of a list for a key, always the same one. */
const pick = <Item>(items: readonly Item[], key: string) => items[fnv1a(key) % items.length];

export function pickFace(key: string, name: string, emoji = ''): IconName {
  const subject = SUBJECT_ICON_RULES.find(([words]) => words.test(name));
  return EMOJI_ICON_MAP.get(emoji) ?? subject?.[1] ?? pick(AVATAR_FACES, `${key}·face`) ?? 'bot';
}

/** Leads from the agent's own colour to a darker one, or between two that its key stands for. */
export function pickGradient(key: string, color = ''): Gradient {
  const own = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(color.trim())?.[1]?.toLowerCase();
  if (!own) return pick(AVATAR_GRADIENTS, `${key}·palette`) ?? ['#6366F1', '#8B5CF6'];
  const digits = own.length === 3 ? own.replace(/./g, '$&$&') : own;
  const darker = digits.replace(/../g, (part) =>
    Math.round(parseInt(part, 16) * 0.78)
      .toString(16)
      .padStart(2, '0'),
  );
  return [`#${digits}`, `#${darker}`];
}
