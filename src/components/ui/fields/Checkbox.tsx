import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { useTheme } from '@/components/ui/theme';

interface CheckboxProps {
  /** "mixed" for a group of which only a part is ticked. */
  checked: boolean | 'mixed';
  onChange: (checked: boolean) => void;
  label: string;
}

/** The box alone: the text beside it may hold links of its own. */
export function Checkbox({ checked, onChange, label }: CheckboxProps) {
  return (
    <Pressable
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      onPress={() => onChange(checked !== true)}
      style={styles.touch}
    >
      <CheckMark checked={checked} />
    </Pressable>
  );
}

/** For rows that are a box to tick as a whole. */
export function CheckMark({ checked, round = false }: Pick<CheckboxProps, 'checked'> & { round?: boolean }) {
  const { colors } = useTheme();
  const fill = checked
    ? { backgroundColor: colors.primary, borderColor: colors.primary }
    : { borderColor: colors.textMuted };
  return (
    <View style={[styles.box, round && styles.round, fill]}>
      {checked && round ? <View style={styles.dot} /> : null}
      {checked === true && !round ? <Icon name="check" size={14} color="#FFF" strokeWidth={3} /> : null}
      {checked === 'mixed' ? <View style={styles.dash} /> : null}
    </View>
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
  round: { borderRadius: 10 },
  dash: { width: 10, height: 3, borderRadius: 2, backgroundColor: '#FFF' },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: '#FFF' },
});
