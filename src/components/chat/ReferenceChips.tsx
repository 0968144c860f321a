import { ScrollView, StyleSheet } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing } from '@/components/ui/theme';

interface ReferenceChip {
  icon: IconName;
  label: string;
  /** What it does, for screen readers. */
  action: string;
  color: string;
  background: string;
  onPress: () => void;
}

/** What the next question goes out with, in one line above the field. */
export function ReferenceChips({ chips }: { chips: ReferenceChip[] }) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.line}
      contentContainerStyle={styles.chips}
    >
      {chips.map(({ icon, label, action, color, background, onPress }) => (
        <PressableScale
          key={action}
          aria-label={`${action}: ${label}`}
          onPress={onPress}
          hitSlop={{ top: 6, bottom: 6 }}
          style={[styles.chip, { backgroundColor: background }]}
        >
          <Icon name={icon} size={15} color={color} />
          <Text numberOfLines={1} kind="note" style={[styles.label, { color }]}>
            {label}
          </Text>
        </PressableScale>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // Chips that find no room go on to the edge of the dock.
  line: { flexGrow: 0, marginHorizontal: -spacing.md },
  chips: { gap: 6, paddingVertical: 6, paddingHorizontal: spacing.md },
  chip: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    borderRadius: borderRadius.full,
  },
  label: { maxWidth: 160, fontWeight: fontWeight.medium },
});
