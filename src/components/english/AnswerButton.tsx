/*
 * Draws one choice as a wide button with a letter, its text and, after grading, an icon. It keeps
 * no state: the parent decides the mark and whether taps count. The letter is the character with
 * code 65 plus `index`, so 0 gives A and 2 gives C, and it holds for up to 26 choices.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';

/**
 * An answer without a mark takes the plain look. `picked` changes only the colours, while `right`
 * and `wrong` add an icon, so that the result doesn't rest on colour alone.
 */
export type Mark = 'picked' | 'right' | 'wrong';

interface AnswerButtonProps {
  /** Its place among the others, from 0, which gives its letter. */
  index: number;
  label: string;
  /** What has come of it, if anything. */
  mark?: Mark;
  /**
   * Independent of `mark`: a marked answer can still be tapped unless this is set too.
   */
  disabled: boolean;
  onPress: () => void;
}

/** One of the answers to a question, which is given with one tap. */
export function AnswerButton({ index, label, mark, disabled, onPress }: AnswerButtonProps) {
  const { colors } = useTheme();
  // A new `Mark` needs its own entry here.
  const look = {
    picked: { line: colors.primary, ground: colors.infoSoft },
    right: { line: colors.success, ground: colors.successSoft },
    wrong: { line: colors.error, ground: colors.dangerSoft },
    none: { line: colors.borderStrong, ground: colors.surface },
  }[mark ?? 'none'];
  return (
    <Pressable
      role="button"
      disabled={disabled}
      onPress={onPress}
      style={[styles.option, { borderColor: look.line, backgroundColor: look.ground }]}
    >
      <View aria-hidden style={[styles.badge, { backgroundColor: colors.inputBg }]}>
        <Text kind="caption" color="textSecondary" style={styles.letter}>
          {String.fromCharCode(65 + index)}
        </Text>
      </View>
      <Text style={styles.label}>{label}</Text>
      {mark === 'right' && <Icon name="checkCircle" color={colors.successText} />}
      {mark === 'wrong' && <Icon name="xCircle" color={colors.dangerText} />}
    </Pressable>
  );
}

/**
 * A minimum height, not a fixed one, lets a long answer wrap and the button grow.
 */
const styles = StyleSheet.create({
  option: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
  badge: {
    width: 26,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  letter: { fontWeight: fontWeight.bold },
  label: { flex: 1 },
});
