import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface SelectionBarProps {
  /** What is being done with the passage just now. */
  busy?: 'ask' | 'highlight' | 'bookmark';
  onAsk: () => void;
  onHighlight: () => void;
  onBookmark: () => void;
}

/** What can be done with a passage, over the end of the page. */
export function SelectionBar({ busy, onAsk, onHighlight, onBookmark }: SelectionBarProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const action = (name: typeof busy, icon: IconName, label: string, onPress: () => void) => {
    const isMain = name === 'ask';
    const color = isMain ? 'primary' : 'text';
    return (
      <Pressable role="button" aria-label={label} disabled={!!busy} onPress={onPress} style={styles.action}>
        <View style={styles.icon}>
          {busy === name ? (
            <ActivityIndicator size="small" color={colors.primary} />
          ) : (
            <Icon name={icon} color={colors[color]} />
          )}
        </View>
        <Text kind="caption" strong={isMain} color={color} centered>
          {label}
        </Text>
      </Pressable>
    );
  };
  return (
    <View style={[styles.layer, { bottom: insets.bottom + spacing.base }]}>
      <View style={[styles.bar, { backgroundColor: colors.surface }]}>
        {action('ask', 'sparkles', t('reading.ask_ai'), onAsk)}
        {action('highlight', 'pencil', t('reading.highlight'), onHighlight)}
        {action('bookmark', 'bookmark', t('reading.bookmark'), onBookmark)}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'box-none' },
  bar: {
    flexDirection: 'row',
    paddingHorizontal: spacing.sm,
    borderRadius: borderRadius.lg,
    ...shadows.elevated,
  },
  action: {
    minWidth: 88,
    minHeight: 60,
    gap: 2,
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: spacing.sm,
  },
  icon: { height: 24, justifyContent: 'center' },
});
