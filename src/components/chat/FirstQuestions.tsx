import { ScrollView, StyleSheet } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';

interface FirstQuestionsProps {
  title: string;
  questions: { text: string; icon: IconName }[];
  onAsk: (text: string) => void;
}

/** What a conversation could begin with: one tap asks it. */
export function FirstQuestions({ title, questions, onAsk }: FirstQuestionsProps) {
  const { colors } = useTheme();
  return (
    <ScrollView style={styles.frame} contentContainerStyle={styles.list} keyboardShouldPersistTaps="handled">
      <Text kind="note" strong color="textSecondary">
        {title}
      </Text>
      {questions.map(({ text, icon }) => (
        <PressableScale
          key={text}
          onPress={() => onAsk(text)}
          style={[styles.row, { backgroundColor: colors.surface }]}
        >
          <Icon name={icon} size={18} color={colors.primary} />
          <Text numberOfLines={2} style={styles.text}>
            {text}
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
