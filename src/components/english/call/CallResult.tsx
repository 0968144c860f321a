/*
 * Shows the end of a call in a window over the screen: an overall ring and bars for the single
 * scores, or a note if there are none, then the progress in tasks and the ways out. All of it is
 * derived from `call` and `taskCount`, with no state here. Closing the window and pressing the
 * back button both call `onLeave`.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { ScoreBars } from '@/components/english/ScoreBars';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Ring } from '@/components/ui/figures/Ring';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { Overlay } from '@/components/ui/windows/Overlay';
import { useTranslation } from '@/i18n';
import { overallScore, type Call } from '@/lib/english/call';

interface CallResultProps {
  call: Call;
  /**
   * The total that `done` is measured against: 2 done of 3 gives `a` 2 and `b` 3. With 0 the line
   * is left out, as for a call without tasks.
   */
  taskCount: number;
  onLeave: () => void;
}

/** How a call went. */
export function CallResult({ call: { scores, done, sessionId }, taskCount, onLeave }: CallResultProps) {
  // Two scales meet below. `overallScore` gives a number that the ring takes as a percentage,
  // while `ScoreBars` reads the single scores as out of 5, so a 4 there fills 80%.
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  // Serves both as the heading and as the window's label.
  const title = t('english.call.done_title');
  return (
    <Overlay visible place="center" label={title} onClose={onLeave}>
      <Card style={styles.card}>
        <View style={styles.title}>
          <Icon name="star" size={22} color={colors.warning} />
          <Text role="heading" kind="title">
            {title}
          </Text>
        </View>
        {scores ? (
          <>
            <View style={styles.ring}>
              <Ring percent={overallScore(scores)} color={colors.primary} size={116} thickness={9}>
                <Text size={32} strong>
                  {overallScore(scores)}
                </Text>
                <Text kind="caption" color="textSecondary">
                  {t('english.call.overall')}
                </Text>
              </Ring>
            </View>
            <ScoreBars scores={scores} highest={5} />
          </>
        ) : (
          <Text color="textSecondary" centered>
            {t('english.call.no_scores')}
          </Text>
        )}
        {taskCount > 0 && (
          <Text kind="note" color="textSecondary" centered>
            {t('english.call.task_progress', { a: done.length, b: taskCount })}
          </Text>
        )}
        <View style={styles.buttons}>
          {sessionId !== undefined && (
            <Button
              label={t('english.call.view_report')}
              // The way back from the report leads past the call, which is over.
              onPress={() =>
                router.replace({ pathname: '/english/report/[sid]', params: { sid: sessionId } })
              }
            />
          )}
          <Button kind="quiet" label={t('english.call.back')} onPress={onLeave} />
        </View>
      </Card>
    </Overlay>
  );
}

/**
 * The card takes 88% of the width until that would pass 380, at a width of about 432.
 */
const styles = StyleSheet.create({
  card: { width: '88%', maxWidth: 380, gap: spacing.base, padding: spacing.lg },
  title: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: spacing.sm },
  ring: { alignItems: 'center' },
  buttons: { gap: spacing.sm },
});
