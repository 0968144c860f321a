import type { ReactNode } from 'react';
import { StyleSheet, TextInput, useWindowDimensions, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { plainifyMath } from '@/lib/markup';

/** Holds what the tutor asks, above the field. Put what can be long into a scroll view: it gives way first. */
export function AskingCard({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  const { height } = useWindowDimensions();
  const look = { backgroundColor: colors.surface, borderColor: colors.borderStrong };
  return <View style={[styles.card, look, { maxHeight: Math.round(0.55 * height) }]}>{children}</View>;
}

interface AnswerOptionProps {
  kind: 'radio' | 'checkbox';
  /** A letter, or a number. */
  badge: string | number;
  label: string;
  description?: string;
  chosen: boolean;
  disabled?: boolean;
  onPress: () => void;
}

export function AnswerOption({
  kind,
  badge,
  label,
  description,
  chosen,
  disabled,
  onPress,
}: AnswerOptionProps) {
  const { colors } = useTheme();
  const look = chosen
    ? { borderColor: colors.primary, backgroundColor: colors.infoSoft }
    : { borderColor: colors.borderStrong };
  const badgeLook = chosen
    ? { borderColor: colors.primary, backgroundColor: colors.primary }
    : { borderColor: colors.borderStrong };
  return (
    <Pressable
      role={kind}
      aria-checked={chosen}
      aria-label={`${badge}: ${plainifyMath(label)}`}
      disabled={disabled}
      onPress={onPress}
      style={[styles.option, look]}
    >
      <View style={[styles.badge, badgeLook]}>
        <Text kind="caption" color={chosen ? 'white' : 'textSecondary'} style={styles.letter}>
          {badge}
        </Text>
      </View>
      <View style={styles.grow}>
        <MathContent content={label} />
        {description ? (
          <MathContent content={description} fontSize={fontSize.sm} color={colors.textSecondary} />
        ) : null}
      </View>
    </Pressable>
  );
}

interface OwnAnswerProps {
  /** The field is open. */
  writes: boolean;
  text: string;
  /** What the closed field says. */
  label: string;
  placeholder: string;
  disabled?: boolean;
  /** The keyboard comes up with the field. */
  autoFocus: boolean;
  onOpen: () => void;
  onChange: (text: string) => void;
}

/** Lets a person answer in words of their own. */
export function OwnAnswer(props: OwnAnswerProps) {
  const { writes, text, label, placeholder, disabled, autoFocus, onOpen, onChange } = props;
  const { colors } = useTheme();
  if (!writes) {
    return (
      <Pressable
        role="button"
        disabled={disabled}
        onPress={onOpen}
        style={[styles.option, styles.closed, { borderColor: colors.textMuted }]}
      >
        <View style={styles.pencil}>
          <Icon name="pencil" size={16} color={colors.textSecondary} />
        </View>
        <Text numberOfLines={1} color="textSecondary" style={styles.grow}>
          {label}
        </Text>
      </Pressable>
    );
  }
  return (
    <TextInput
      multiline
      autoFocus={autoFocus}
      editable={!disabled}
      value={text}
      onChangeText={onChange}
      aria-label={placeholder}
      placeholder={placeholder}
      placeholderTextColor={colors.textMuted}
      style={[
        styles.field,
        { color: colors.text, backgroundColor: colors.inputBg, outlineColor: colors.primary },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  card: {
    flexShrink: 1,
    gap: spacing.sm,
    margin: spacing.sm,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.lg,
    ...shadows.elevated,
  },
  option: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
  badge: {
    minWidth: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: borderRadius.full,
  },
  letter: { fontWeight: fontWeight.bold },
  grow: { flex: 1 },
  closed: { borderStyle: 'dashed' },
  pencil: { width: 24, alignItems: 'center' },
  field: {
    minHeight: 64,
    maxHeight: 120,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    fontSize: fontSize.base,
    textAlignVertical: 'top',
  },
});
