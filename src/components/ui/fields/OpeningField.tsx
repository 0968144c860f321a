import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';

interface OpeningFieldProps {
  title: string;
  /** Off where the value itself says what it is about. Screen readers hear the title all the same. */
  titled?: boolean;
  value: string;
  /** Stands at the end. */
  detail?: string;
  /** Nothing is chosen yet. */
  muted?: boolean;
  isOpen: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A field that shows a choice and opens the sheet to change it. */
export function OpeningField({
  title,
  titled = true,
  value,
  detail,
  muted = false,
  isOpen,
  onPress,
  style,
}: OpeningFieldProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.area, style]}>
      {titled && (
        <Text aria-hidden kind="note" style={styles.title}>
          {title}
        </Text>
      )}
      <Pressable
        role="button"
        aria-label={[title, value, detail].filter(Boolean).join(', ')}
        aria-expanded={isOpen}
        onPress={onPress}
        style={[styles.field, { borderColor: colors.borderStrong, backgroundColor: colors.surface }]}
      >
        <Text numberOfLines={1} color={muted ? 'textMuted' : 'text'} style={styles.value}>
          {value}
        </Text>
        {detail && <Text color="textSecondary">{detail}</Text>}
        <Icon name="chevronDown" size={18} color={colors.textMuted} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { gap: spacing.sm },
  title: { fontWeight: fontWeight.medium },
  field: {
    // As high as a text field beside it.
    minHeight: 48,
    // And as another beside it, whose value takes two lines.
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
  value: { flex: 1 },
});
