import { Pressable, StyleSheet, View } from 'react-native';

import { Icon } from './Icon';
import { useTheme } from './theme';

interface CheckboxProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
}

/** The box alone: the text beside it may hold links of its own. */
export function Checkbox({ checked, onChange, label }: CheckboxProps) {
  const { colors } = useTheme();
  const fill = checked
    ? { backgroundColor: colors.primary, borderColor: colors.primary }
    : { borderColor: colors.textMuted };

  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onPress={() => onChange(!checked)}
      style={styles.touch}
    >
      <View style={[styles.box, fill]}>
        {checked ? <Icon name="check" size={14} color="#FFF" strokeWidth={3} /> : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  touch: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  box: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 6,
  },
});
