import type { ReactElement } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '@/i18n';

import { Icon } from './Icon';
import { fontWeight, spacing, useTheme } from './theme';

export type HeaderAction =
  | { label: string; onPress: () => void; accessibilityLabel?: string }
  | { label: ReactElement; onPress: () => void; accessibilityLabel: string };

export interface HeaderBarProps {
  title: string;
  subtitle?: string;
  onBack?: () => void;
  rightAction?: HeaderAction | HeaderAction[];
  /** Stands before the actions. */
  rightBadge?: ReactElement | null;
}

export function HeaderBar({ title, subtitle, onBack, rightAction = [], rightBadge }: HeaderBarProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const actions = Array.isArray(rightAction) ? rightAction : [rightAction];

  return (
    <View
      style={[
        styles.bar,
        {
          paddingTop: Math.max(insets.top, 8) + 10,
          backgroundColor: colors.surface,
          borderBottomColor: colors.border,
        },
      ]}
    >
      <View style={styles.side}>
        {onBack && (
          <Pressable
            role="button"
            aria-label={t('common.back')}
            onPress={onBack}
            style={pressable(styles.back)}
          >
            <Icon name="chevron-back" size={20} color={colors.primary} />
            <Text style={[styles.backLabel, { color: colors.primary }]}>{t('common.back')}</Text>
          </Pressable>
        )}
      </View>
      <View style={styles.middle}>
        <Text role="heading" numberOfLines={1} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={[styles.subtitle, { color: colors.textSecondary }]}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      <View style={[styles.side, styles.right]}>
        {rightBadge && <View style={styles.badge}>{rightBadge}</View>}
        {actions.map(({ label, onPress, accessibilityLabel }, index) => (
          <Pressable
            key={index}
            role="button"
            aria-label={accessibilityLabel ?? (typeof label === 'string' ? label : undefined)}
            onPress={onPress}
            style={pressable(styles.action)}
          >
            {typeof label === 'string' ? (
              <Text style={[styles.actionLabel, { color: colors.primary }]}>{label}</Text>
            ) : (
              label
            )}
          </Pressable>
        ))}
      </View>
    </View>
  );
}

const pressable =
  (style: object) =>
  ({ pressed }: { pressed: boolean }) => [style, pressed && styles.pressed];

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.base,
    paddingBottom: 10,
    borderBottomWidth: 1,
  },
  side: { minWidth: 50, flexDirection: 'row', alignItems: 'center' },
  right: { justifyContent: 'flex-end' },
  back: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingVertical: spacing.sm,
    paddingRight: spacing.sm,
  },
  backLabel: { fontSize: 16 },
  middle: { flex: 1, alignItems: 'center', paddingHorizontal: spacing.sm },
  title: { fontSize: 16, fontWeight: fontWeight.semibold },
  subtitle: { marginTop: 1, fontSize: 10 },
  badge: { flexShrink: 0, marginRight: 6 },
  action: {
    minWidth: 44,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
  },
  actionLabel: { fontSize: 14 },
  pressed: { opacity: 0.7 },
});
