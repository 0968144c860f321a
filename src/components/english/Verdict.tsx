/*
 * Shows the result of an answer as a tinted line with an icon and a text, in a `status` role so
 * that screen readers can announce it.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

/** What came of an answer. */
export function Verdict({ isRight, text }: { isRight: boolean; text: string }) {
  const { colors } = useTheme();
  // A name from the theme, not a colour value: `Text` takes the name, while the icon needs it
  // looked up in `colors`.
  const color = isRight ? 'successText' : 'dangerText';
  return (
    <View
      role="status"
      style={[styles.line, { backgroundColor: isRight ? colors.successSoft : colors.dangerSoft }]}
    >
      <Icon name={isRight ? 'checkCircle' : 'xCircle'} color={colors[color]} />
      <Text strong color={color} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: borderRadius.md,
  },
  text: { flex: 1 },
});
