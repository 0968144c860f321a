import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { EmptyView } from '@/components/ui/EmptyView';
import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { Overlay } from '@/components/ui/windows/Overlay';
import { useTranslation } from '@/i18n';
import type { OutlineEntry } from '@/lib/reading/client';

interface OutlineDrawerProps {
  visible: boolean;
  entries: OutlineEntry[];
  /** The page that is read. */
  current: number;
  onClose: () => void;
  onGo: (page: number) => void;
}

/** What a material consists of, opened at the place where someone reads. */
export function OutlineDrawer({ visible, entries, current, onClose, onGo }: OutlineDrawerProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { fontScale } = useWindowDimensions();
  const rowHeight = Math.round(48 * Math.max(1, fontScale));
  const following = entries.findIndex(({ locator }) => locator > current);
  const here = (following < 0 ? entries.length : following) - 1;

  return (
    <Overlay visible={visible} onClose={onClose} label={t('reading.outline')} place="left" closesOutside>
      <View
        style={[
          styles.panel,
          { backgroundColor: colors.surface, paddingTop: insets.top, paddingBottom: insets.bottom },
        ]}
      >
        <View style={styles.head}>
          <Text role="heading" size={18} strong style={styles.title}>
            {t('reading.outline')}
          </Text>
          <IconButton icon="x" label={t('common.close')} size={22} color="primary" onPress={onClose} />
        </View>
        <FlatList
          data={entries}
          keyExtractor={(_, index) => String(index)}
          initialScrollIndex={entries.length > 0 ? Math.max(0, here - 3) : undefined}
          getItemLayout={(_, index) => ({ length: rowHeight, offset: rowHeight * index, index })}
          contentContainerStyle={styles.list}
          ListEmptyComponent={<EmptyView icon="files" message={t('reading.no_outline')} />}
          renderItem={({ item }) => (
            <OutlineItem
              entry={item}
              height={rowHeight}
              isCurrent={item.locator === current}
              onPress={() => {
                onClose();
                onGo(item.locator);
              }}
            />
          )}
        />
      </View>
    </Overlay>
  );
}

interface OutlineItemProps {
  entry: OutlineEntry;
  height: number;
  isCurrent: boolean;
  onPress: () => void;
}

function OutlineItem({ entry, height, isCurrent, onPress }: OutlineItemProps) {
  const { colors } = useTheme();
  const color = isCurrent ? 'primary' : 'text';
  // Deeper ones would have no room left for their words.
  const indent = 14 * Math.min(6, entry.level - 1);
  return (
    <Pressable
      role="button"
      aria-current={isCurrent ? 'page' : undefined}
      onPress={onPress}
      style={[
        styles.item,
        { height, paddingLeft: spacing.base + indent },
        isCurrent && { backgroundColor: colors.infoSoft },
      ]}
    >
      {isCurrent && <View style={[styles.bar, { backgroundColor: colors.primary }]} />}
      <Text numberOfLines={1} color={color} style={[styles.title, entry.level === 1 && styles.top]}>
        {entry.title}
      </Text>
      <Text kind="note" color={isCurrent ? 'primary' : 'textSecondary'}>
        {entry.locator}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  panel: { width: '80%', maxWidth: 400, height: '100%' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: spacing.base,
    paddingVertical: spacing.sm,
  },
  title: { flex: 1 },
  top: { fontWeight: fontWeight.medium },
  list: { flexGrow: 1 },
  item: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingRight: spacing.base },
  bar: { position: 'absolute', left: 0, top: 8, bottom: 8, width: 3, borderRadius: 2 },
});
