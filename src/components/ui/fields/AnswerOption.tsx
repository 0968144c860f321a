import { StyleSheet, TextInput, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontSize, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { plainifyMath } from '@/lib/markup';

interface AnswerOptionProps {
  /** `radio` where choosing one leaves the others. */
  kind: 'radio' | 'checkbox';
  /** A letter, or a number; none where the label says it all. */
  badge?: string | number;
  label: string;
  description?: string;
  /** Of the label's letters. */
  size?: number;
  chosen: boolean;
  disabled?: boolean;
  /** Comes for the chosen one, too: where nothing has to be chosen, that takes the choice back. */
  onPress: () => void;
}

/** What the badge, the mark and the frame take of an option's width. */
const besideText = 84;

/** One of the answers that a question offers. They may hold formulas. */
export function AnswerOption({
  kind,
  badge,
  label,
  description,
  size,
  chosen,
  disabled,
  onPress,
}: AnswerOptionProps) {
  const { colors } = useTheme();
  const look = chosen
    ? { borderColor: colors.primary, backgroundColor: colors.infoSoft }
    : { borderColor: colors.borderStrong, backgroundColor: colors.surface };
  const badgeLook = chosen
    ? { borderColor: colors.primary, backgroundColor: colors.primary }
    : { borderColor: colors.borderStrong };
  return (
    <Pressable
      role={kind}
      aria-checked={chosen}
      aria-label={(badge === undefined ? '' : `${badge}: `) + plainifyMath(label)}
      disabled={disabled}
      onPress={onPress}
      style={[styles.option, look]}
    >
      {badge !== undefined && (
        <View style={[styles.badge, kind === 'checkbox' && styles.square, badgeLook]}>
          <Text kind="caption" color={chosen ? 'white' : 'textSecondary'} style={styles.letter}>
            {badge}
          </Text>
        </View>
      )}
      <View style={styles.grow}>
        <MathContent content={label} fontSize={size} inset={besideText} />
        {description ? (
          <MathContent
            content={description}
            fontSize={fontSize.sm}
            color={colors.textSecondary}
            inset={besideText}
          />
        ) : null}
      </View>
      {/* Keeps its place, so that choosing moves no text. */}
      <Icon name="checkCircle" size={18} color={chosen ? colors.primary : 'transparent'} />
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
  square: { borderRadius: 6 },
  letter: { fontWeight: fontWeight.bold },
  grow: { flex: 1 },
  closed: { borderStyle: 'dashed' },
  pencil: { width: 24, alignItems: 'center' },
  field: {
    minHeight: 68,
    maxHeight: 134,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    fontSize: fontSize.base,
    lineHeight: 22,
    textAlignVertical: 'top',
  },
});
