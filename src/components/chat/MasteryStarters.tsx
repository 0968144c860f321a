import { ScrollView, StyleSheet } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MasterySessionMode } from '@/lib/chat';

const starters = {
  outline: [
    { key: 'chat.mastery_starter_outline_draft', icon: 'albums' },
    { key: 'chat.mastery_starter_outline_questions', icon: 'help-circle' },
    { key: 'chat.mastery_starter_outline_level', icon: 'flag' },
  ],
  review: [
    { key: 'chat.mastery_starter_review_due', icon: 'refresh' },
    { key: 'chat.mastery_starter_review_hardest', icon: 'sparkles' },
    { key: 'chat.mastery_starter_review_test', icon: 'flag' },
  ],
  study: [
    { key: 'chat.mastery_starter_probe', icon: 'compass' },
    { key: 'chat.mastery_starter_intuition', icon: 'sparkles' },
    { key: 'chat.mastery_starter_challenge', icon: 'flag' },
  ],
} as const;

interface MasteryStartersProps {
  mode: MasterySessionMode;
  /** Gets the words in the person's language. */
  onAsk: (text: string) => void;
}

/** Ways to begin a session of guided learning. */
export function MasteryStarters({ mode, onAsk }: MasteryStartersProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <ScrollView style={styles.frame} contentContainerStyle={styles.list} keyboardShouldPersistTaps="handled">
      <Text kind="note" strong color="textSecondary">
        {t('chat.mastery_starters_title')}
      </Text>
      {starters[mode].map(({ key, icon }) => (
        <PressableScale
          key={key}
          onPress={() => onAsk(t(key))}
          style={[styles.row, { backgroundColor: colors.surface }]}
        >
          <Icon name={icon} size={18} color={colors.primary} />
          <Text numberOfLines={2} style={styles.text}>
            {t(key)}
          </Text>
        </PressableScale>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  frame: { flexGrow: 0, flexShrink: 1 },
  list: { gap: spacing.sm, padding: spacing.md },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.md,
    ...shadows.card,
  },
  text: { flex: 1 },
});
