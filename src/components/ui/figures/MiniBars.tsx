import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';

import { ColumnChart } from './ColumnChart';

interface MiniBarsProps {
  /** The oldest day first. */
  data: readonly { label: string; value: number }[];
}

const height = 56;
/** As many labels fit below their columns on a phone. With more days, only the first and the last have one. */
const mostLabels = 7;

/** How much it was on each day. */
export function MiniBars({ data }: MiniBarsProps) {
  const { colors } = useTheme();
  const most = Math.max(1, ...data.map(({ value }) => value));
  const hasLabels = data.length <= mostLabels;
  return (
    <View style={styles.chart}>
      <ColumnChart
        height={height}
        columnWidth={hasLabels ? 20 : undefined}
        columns={data.map(({ label, value }) => ({
          label: `${label}: ${Math.round(value)}`,
          caption: hasLabels ? label : undefined,
          // A day with next to nothing can still be seen.
          height: value > 0 ? Math.max(4, (value / most) * height) : 2,
          color: value > 0 ? colors.primary : colors.borderStrong,
        }))}
      />
      {!hasLabels && (
        <View aria-hidden style={styles.ends}>
          {[data[0], data.at(-1)].map((day, index) => (
            <Text key={index} kind="caption" color="textSecondary">
              {day?.label}
            </Text>
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { gap: spacing.xs },
  ends: { flexDirection: 'row', justifyContent: 'space-between' },
});
