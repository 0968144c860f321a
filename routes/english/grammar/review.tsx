import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { GrammarQuestionCard } from '@/components/english/grammar/GrammarQuestionCard';
import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { EmptyView } from '@/components/ui/EmptyView';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { GrammarReview } from '@/lib/english/grammarClient';
import { useGrammarReview } from '@/lib/english/queries';

/** The grammar questions that are due today. */
export default function EnglishGrammarReviewScreen() {
  const { t } = useTranslation();
  return (
    <ScrollScreen title={t('english.grammar.review_title')}>
      <Loaded query={useGrammarReview()} message={t('common.loading')}>
        {(review) => <Review review={review} />}
      </Loaded>
    </ScrollScreen>
  );
}

function Review({ review: { items, overdue_total } }: { review: GrammarReview }) {
  const { t } = useTranslation();
  const [index, setIndex] = useState(0);
  const [ok, setOk] = useState(0);
  const count = items.length;
  const item = items[index];
  if (count === 0) {
    return overdue_total > 0 ? (
      <EmptyView icon="clock" message={t('english.grammar.review_capped')} />
    ) : (
      <EmptyView icon="checkCircle" message={t('english.grammar.review_empty')} />
    );
  }
  if (!item) return <Summary count={count} ok={ok} remain={Math.max(0, overdue_total - count)} />;
  const place = t('english.grammar.review_q_of_n', { i: index + 1, n: count });
  return (
    <Card>
      <GrammarQuestionCard
        key={index}
        pointId={item.point_id}
        questionIdx={item.question_idx}
        question={item.question}
        meta={`${place} · ${item.point_title}`}
        nextLabel={t('english.grammar.next_question')}
        onAdvanced={() => setIndex(index + 1)}
        onResult={(correct) => setOk(ok + Number(correct))}
      />
    </Card>
  );
}

function Summary({ count, ok, remain }: { count: number; ok: number; remain: number }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const goBack = useGoBack();
  return (
    <>
      <View style={styles.summary}>
        <Icon name="checkCircle" size={64} color={colors.success} />
        <Text role="status" kind="heading" centered>
          {remain > 0
            ? t('english.grammar.review_done_partial', { count, ok, remain })
            : t('english.grammar.review_done')}
        </Text>
        {remain === 0 && (
          <Text color="textSecondary" centered>
            {t('english.grammar.review_session_count', { count, ok })}
          </Text>
        )}
      </View>
      <Button label={t('english.grammar.review_back')} onPress={goBack} />
    </>
  );
}

const styles = StyleSheet.create({
  summary: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md, padding: spacing.xl },
});
