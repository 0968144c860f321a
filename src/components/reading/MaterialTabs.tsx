import { ScrollView, StyleSheet, View } from 'react-native';

import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import type { ReadingMaterial } from '@/lib/reading/client';
import { isBeingRead } from '@/lib/reading/queries';

interface MaterialTabsProps {
  materials: ReadingMaterial[];
  currentId: string;
  onChoose: (id: string) => void;
}

/** The materials of a collection, side by side. */
export function MaterialTabs({ materials, currentId, onChoose }: MaterialTabsProps) {
  const { colors } = useTheme();
  return (
    <View style={{ backgroundColor: colors.surface }}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        role="tablist"
        contentContainerStyle={styles.row}
      >
        {materials.map((material) => {
          const { material_id, title, filename, status } = material;
          const isCurrent = material_id === currentId;
          const mark = status === 'failed' ? '! ' : isBeingRead(material) ? '· ' : '';
          return (
            <Pressable
              key={material_id}
              role="tab"
              aria-selected={isCurrent}
              onPress={() => onChoose(material_id)}
              style={[styles.tab, { backgroundColor: isCurrent ? colors.primary : colors.inputBg }]}
            >
              <Text
                numberOfLines={1}
                maxFontSizeMultiplier={1.3}
                kind="note"
                strong={isCurrent}
                color={isCurrent ? 'white' : 'textSecondary'}
              >
                {mark + (title || filename)}
              </Text>
            </Pressable>
          );
        })}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.sm, paddingHorizontal: spacing.base, paddingTop: spacing.sm },
  tab: {
    maxWidth: 200,
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: spacing.base,
    borderRadius: borderRadius.full,
  },
});
