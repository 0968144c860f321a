import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { ActionSheet } from '@/components/ui/windows/ActionSheet';

interface ChoiceFieldProps<Value extends string | number> {
  /** Stands above the field and its list. */
  title: string;
  /** `detail` stands at the end, such as how many there are. */
  choices: readonly { value: Value; label: string; detail?: string }[];
  /** One that is not among the choices shows as it stands. */
  chosen: Value;
  /** What to say while nothing is chosen. */
  placeholder?: string;
  onChoose: (value: Value) => void;
  style?: StyleProp<ViewStyle>;
}

/** A field that opens a list to choose one from. Where few and short, `ChoiceChips` show them all. */
export function ChoiceField<Value extends string | number>({
  title,
  choices,
  chosen,
  placeholder = '',
  onChoose,
  style,
}: ChoiceFieldProps<Value>) {
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const current = choices.find(({ value }) => value === chosen);
  return (
    <View style={[styles.area, style]}>
      <Text aria-hidden kind="note" style={styles.title}>
        {title}
      </Text>
      <Pressable
        role="button"
        aria-label={[title, current?.label, current?.detail].filter(Boolean).join(', ')}
        aria-expanded={isOpen}
        onPress={() => setOpen(true)}
        style={[styles.field, { borderColor: colors.borderStrong, backgroundColor: colors.surface }]}
      >
        <Text numberOfLines={1} color={chosen === '' ? 'textMuted' : 'text'} style={styles.label}>
          {current?.label ?? (chosen === '' ? placeholder : chosen)}
        </Text>
        {current?.detail && <Text color="textSecondary">{current.detail}</Text>}
        <Icon name="chevronDown" size={18} color={colors.textMuted} />
      </Pressable>
      <ActionSheet
        visible={isOpen}
        title={title}
        onClose={() => setOpen(false)}
        actions={choices.map(({ value, label, detail }) => ({
          key: String(value),
          label,
          detail,
          selected: value === chosen,
          onPress: () => onChoose(value),
        }))}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  area: { gap: spacing.sm },
  title: { fontWeight: fontWeight.medium },
  field: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.md,
  },
  label: { flex: 1 },
});
