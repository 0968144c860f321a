import { StyleSheet, TextInput, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

const codeLength = 6;

interface CodeBoxesProps {
  /** What screen readers call the field. */
  label: string;
  code: string;
  onChange: (code: string) => void;
  disabled?: boolean;
}

/** Takes a class code, which comes as six digits or with other signs between them. */
export function CodeBoxes({ label, code, onChange, disabled }: CodeBoxesProps) {
  const { colors } = useTheme();
  const borderOf = (index: number) =>
    index === code.length ? colors.primary : index < code.length ? colors.textMuted : colors.borderStrong;

  return (
    <View>
      <View aria-hidden style={styles.boxes}>
        {Array.from({ length: codeLength }, (_, index) => (
          <View
            key={index}
            style={[styles.box, { borderColor: borderOf(index), backgroundColor: colors.surface }]}
          >
            <Text size={24} strong maxFontSizeMultiplier={1.2}>
              {code[index] ?? ''}
            </Text>
          </View>
        ))}
      </View>
      {/* Takes the taps and the keys, and shows nothing of itself. */}
      <TextInput
        aria-label={label}
        value={code}
        onChangeText={(text) => onChange(text.replace(/\D/g, '').slice(0, codeLength))}
        inputMode="numeric"
        autoComplete="off"
        autoFocus
        caretHidden
        editable={!disabled}
        style={[StyleSheet.absoluteFill, styles.field]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: 'row', justifyContent: 'center', gap: spacing.sm },
  box: {
    flex: 1,
    maxWidth: 52,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: borderRadius.md,
  },
  field: { opacity: 0 },
});
