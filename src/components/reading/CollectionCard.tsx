import { StyleSheet, View } from 'react-native';

import { Cover } from '@/components/ui/Cover';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ReadingWorkspace } from '@/lib/reading/client';
import { isBeingRead } from '@/lib/reading/queries';

interface CollectionCardProps {
  workspace: ReadingWorkspace;
  /** Its place in the list, which gives it its cover. */
  index: number;
  onPress: () => void;
}

export function CollectionCard({ workspace, index, onPress }: CollectionCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { title, description, tabs } = workspace;
  const state = [
    t('reading.materials', { count: tabs.length }),
    tabs.some(({ material }) => isBeingRead(material)) && t('reading.processing'),
  ];
  return (
    <Pressable role="button" onPress={onPress} style={[styles.card, { backgroundColor: colors.surface }]}>
      <Cover index={index} icon="bookOpen" />
      <View style={styles.texts}>
        <Text numberOfLines={1} strong>
          {title || t('reading.untitled')}
        </Text>
        <Text numberOfLines={1} kind="note" color="textSecondary">
          {state.filter(Boolean).join(' · ')}
        </Text>
        {description ? (
          <Text numberOfLines={1} kind="caption" color="textSecondary">
            {description}
          </Text>
        ) : null}
      </View>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  texts: { flex: 1, gap: 2 },
});
