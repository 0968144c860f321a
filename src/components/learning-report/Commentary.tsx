/*
 * Draws the card for a month's written commentary and lets the reader ask for it. With a
 * commentary it shows the text, a notice, the day of its last change and a link to write it again;
 * without one it shows a single button. An error stands below either form, so a failed rewrite
 * leaves the old text in view. The component keeps no state: text, progress and error come in as
 * props, and presses go out through `onGenerate`.
 */
import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { fontSize, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { RequestError } from '@/lib/http';
import type { ReportCommentary } from '@/lib/learning-report/client';
import { dayText, readTime } from '@/lib/time';

interface CommentaryProps {
  /**
   * Null chooses the first-time button, which asks with `force` false.
   */
  commentary: ReportCommentary | null;
  busy: boolean;
  /** Why the last text could not be written. */
  error: Error | null;
  /** `force` replaces the text that is there. */
  onGenerate: (force: boolean) => void;
}

/** What the AI says to a month, once it is asked. */
export function Commentary({ commentary, busy, error, onGenerate }: CommentaryProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // An empty month is told apart from a failure by its code: `no_data` gives a warning, any other
  // error the general failure text in the error color.
  const hasNoData = error instanceof RequestError && error.code === 'no_data';

  return (
    <Card>
      <View style={styles.row}>
        <Icon name="sparkles" size={18} color={colors.primary} />
        <Text role="heading" aria-level={2} size={16} strong>
          {t('learning_report.ai_title')}
        </Text>
      </View>
      {commentary ? (
        <>
          <MathContent content={commentary.content} fontSize={fontSize.base} />
          <Text kind="caption" color="textSecondary">
            {t('chat.ai_notice')}
          </Text>
          <View style={[styles.row, styles.foot]}>
            <Text kind="note" color="textSecondary">
              {dayOf(commentary.updated_at)}
            </Text>
            <Button
              kind="link"
              label={t(busy ? 'learning_report.generating' : 'learning_report.regenerate')}
              disabled={busy}
              onPress={() => onGenerate(true)}
            />
          </View>
        </>
      ) : (
        <Button label={t('learning_report.generate')} busy={busy} onPress={() => onGenerate(false)} />
      )}
      {error && (
        <Text role="alert" kind="note" color={hasNoData ? 'warningText' : 'error'}>
          {t(hasNoData ? 'learning_report.empty_month' : 'learning_report.llm_failed')}
        </Text>
      )}
    </Card>
  );
}

/**
 * An unreadable time gives an empty string. The caption is still drawn then, so the link stays at
 * the far end of the row.
 */
function dayOf(time: number): string {
  const date = readTime(time);
  return date ? dayText(date) : '';
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  foot: { justifyContent: 'space-between' },
});
