/*
 * Walks through the questions of a grammar point with a single index as its state. The index moves
 * when the card reports that the learner went on, and running past the last question is what ends
 * the practice.
 */
import { useState } from 'react';

import { Verdict } from '@/components/english/Verdict';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { GrammarPoint } from '@/lib/english/grammarClient';

import { GrammarQuestionCard } from './GrammarQuestionCard';

/** The questions of a grammar point, one after the other. */
export function PracticeBlock({ point }: { point: GrammarPoint }) {
  const { t } = useTranslation();
  const [index, setIndex] = useState(0);
  const n = point.quiz_items.length;
  const question = point.quiz_items[index];
  // Must come before the next test, since an empty list has no question at index 0 either and
  // would be reported as done.
  if (n === 0) return <Text color="textSecondary">{t('english.grammar.no_practice')}</Text>;
  if (!question) return <Verdict isRight text={t('english.grammar.point_done')} />;
  // The key remounts the card, which clears the typed text and the last result. With 3 questions,
  // index 2 shows the closing label, and its press sets index 3, where no question is found and
  // the verdict appears.
  return (
    <GrammarQuestionCard
      key={index}
      pointId={point.id}
      questionIdx={index}
      question={question}
      meta={t('english.grammar.q_of_n', { i: index + 1, n })}
      nextLabel={t(index + 1 < n ? 'english.grammar.next_question' : 'english.grammar.point_done')}
      onAdvanced={() => setIndex(index + 1)}
    />
  );
}
