import type { WordCard, WordQuestion } from './client';

/** For tests: a word as the server sends it, and a question that asks for its spelling. */
export const menuCard: WordCard = {
  word: 'menu',
  phonetic_uk: 'uk',
  phonetic_us: 'us',
  definition_zh: 'n. 菜单\n目录',
  pos: 'n',
  examples: [],
  collocations: [],
  confusables: [],
};

export const menuQuestion: WordQuestion = {
  question_type: 'cn_to_word',
  stem: '菜单',
  options: [],
  answer: 'menu',
  definition_zh: menuCard.definition_zh,
  phonetic: 'us',
  hint: '',
  audio_word: '',
};
