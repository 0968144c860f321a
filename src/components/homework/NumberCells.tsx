import { StyleSheet, View } from 'react-native';

import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';

interface NumberCell {
  no: number;
  /** What screen readers say, with the state that the colour shows. */
  label: string;
  /** None for a question that has no state yet. */
  color?: string;
}

interface NumberCellsProps {
  cells: readonly NumberCell[];
  /** The position of the question that is shown. */
  current: number;
  onChoose: (position: number) => void;
}

/** The questions of a paper by their numbers, each with its state. */
export function NumberCells({ cells, current, onChoose }: NumberCellsProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.cells}>
      {cells.map(({ no, label, color }, position) => (
        <Pressable
          key={position}
          role="button"
          aria-label={label}
          aria-selected={position === current}
          onPress={() => onChoose(position)}
          style={[styles.frame, { borderColor: position === current ? colors.infoText : 'transparent' }]}
        >
          <View style={[styles.cell, { backgroundColor: color ?? colors.inputBg }]}>
            <Text strong maxFontSizeMultiplier={1.2} color={color ? 'white' : 'textSecondary'}>
              {no}
            </Text>
          </View>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  cells: { flexDirection: 'row', flexWrap: 'wrap', gap: 3, marginHorizontal: -spacing.xs },
  // Shows around the cell which one is open.
  frame: { width: 44, height: 44, padding: 2, borderWidth: 2, borderRadius: borderRadius.md },
  cell: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: borderRadius.sm },
});
