import { allWords, type Word } from './words';

const types = ['word_to_cn', 'audio_spell', 'form_pick', 'def_spell', 'audio_pick', 'cn_to_word'] as const;

/** The kind of question changes with every step of a visit. */
export function questionFor(word: Word, kind: string, seq: number) {
  const type = kind === 'instant_check' ? 'form_pick' : types[seq % types.length];
  const answer = { answer: word.word, definition_zh: word.definition_zh, phonetic: word.phonetic_us };
  const isHeard = type === 'audio_spell' || type === 'audio_pick';
  return {
    ...answer,
    question_type: type,
    stem: type === 'word_to_cn' ? word.word : word.definition_zh.split('\n')[0],
    options:
      type === 'form_pick'
        ? spellings(word).map((text) => ({ text, is_word_form: true }))
        : type === 'word_to_cn' || type === 'audio_pick'
          ? meanings(word).map((text) => ({ text, is_word_form: false }))
          : null,
    hint: type === 'def_spell' ? `${word.word[0]}${' _'.repeat(word.word.length - 1)}` : null,
    audio_word: isHeard ? word.word : null,
  };
}

/** The right one among three that look alike. */
function spellings({ word, word_id }: Word): string[] {
  const at = Math.floor(word.length / 2);
  const [start, end] = [word.slice(0, at), word.slice(at)];
  const wrong = [
    start + end.slice(1),
    start + end[0] + end,
    `${start.slice(0, -1)}${end[0]}${start.at(-1)}${end.slice(1)}`,
  ];
  return placed(
    word,
    [...new Set(wrong)].filter((each) => each !== word),
    word_id,
  );
}

function meanings({ definition_zh, word_id }: Word): string[] {
  const others = [3, 5, 7].map((step) => allWords[(word_id + step) % allWords.length]?.definition_zh ?? '');
  return placed(definition_zh, others, word_id);
}

const placed = (right: string, wrong: string[], place: number) =>
  wrong.toSpliced(place % (wrong.length + 1), 0, right);
