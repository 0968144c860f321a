import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';

interface Column {
  /** What the column stands for and how much that is. Only screen readers tell it. */
  label: string;
  /** Works out its own scale, and how low a column may get. */
  height: number;
  color: string;
  /** Stands below the column. */
  caption?: string;
}

interface ColumnChartProps {
  columns: readonly Column[];
  /** Of the highest column there can be. */
  height: number;
  /** At most. As wide as there is room unless given. */
  columnWidth?: number;
}

/** Columns side by side on one line. */
export function ColumnChart({ columns, height, columnWidth }: ColumnChartProps) {
  return (
    <View
      accessible
      role="img"
      aria-label={columns.map(({ label }) => label).join(', ')}
      style={styles.chart}
    >
      {columns.map(({ caption, ...column }, index) => (
        <View key={index} style={styles.place}>
          <View style={[styles.room, { height }]}>
            <View
              style={[
                styles.column,
                { maxWidth: columnWidth, height: column.height, backgroundColor: column.color },
              ]}
            />
          </View>
          {caption ? (
            <Text kind="caption" color="textSecondary" centered>
              {caption}
            </Text>
          ) : null}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', gap: 2 },
  place: { flex: 1, gap: 4 },
  room: { alignItems: 'center', justifyContent: 'flex-end' },
  column: { width: '100%', borderTopLeftRadius: 3, borderTopRightRadius: 3 },
});
