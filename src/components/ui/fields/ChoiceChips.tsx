import { StyleSheet, View } from 'react-native';

import type { IconName } from '@/components/ui/Icon';
import { spacing } from '@/components/ui/theme';

import { Chip } from './Chip';

interface Choice<Value> {
  value: Value;
  label: string;
  icon?: IconName;
}

interface ChoiceChipsProps<Value> {
  /** What is chosen here, for screen readers. */
  label: string;
  choices: readonly Choice<Value>[];
  chosen: Value | null;
  onChoose: (value: Value) => void;
}

/** One choice out of a few, over as many lines as it takes. */
export function ChoiceChips<Value extends string | number>({
  label,
  choices,
  chosen,
  onChoose,
}: ChoiceChipsProps<Value>) {
  return (
    <View role="radiogroup" aria-label={label} style={styles.chips}>
      {choices.map((choice) => (
        <Chip
          key={choice.value}
          label={choice.label}
          icon={choice.icon}
          selected={choice.value === chosen}
          onPress={() => onChoose(choice.value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
