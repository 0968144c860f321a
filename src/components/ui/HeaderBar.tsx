import { useCallback, useLayoutEffect, useRef, useState, type ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useTranslation } from '@/i18n';

import { Icon, type IconName } from './Icon';
import { IconButton, type IconButtonProps } from './IconButton';
import { Pressable } from './Pressable';
import { Text } from './Text';
import { spacing, useTheme } from './theme';

interface HeaderAction extends Pick<IconButtonProps, 'label' | 'color' | 'busy'> {
  /** Stands for the label, which is otherwise written out. */
  icon?: IconName;
  onPress: () => void;
}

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
  const left = useRef<View>(null);
  const right = useRef<View>(null);
  /** How much wider the right side is. */
  const [difference, setDifference] = useState(0);
  const compareSides = useCallback(
    () => setDifference((right.current?.offsetWidth ?? 0) - (left.current?.offsetWidth ?? 0)),
    [],
  );
  // Before anything is seen, so that the title does not move.
  useLayoutEffect(compareSides, [compareSides]);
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
      <View ref={left} onLayout={compareSides} style={styles.side}>
        {onBack && (
          <Pressable role="button" aria-label={t('common.back')} onPress={onBack} style={styles.back}>
            <Icon name="chevron-back" size={20} color={colors.primary} />
            <Text maxFontSizeMultiplier={1.2} size={16} color="primary">
              {t('common.back')}
            </Text>
          </Pressable>
        )}
      </View>
      <View style={[styles.balance, { maxWidth: Math.max(0, difference) }]} />
      <View style={styles.middle}>
        <Text
          role="heading"
          numberOfLines={1}
          maxFontSizeMultiplier={1.2}
          adjustsFontSizeToFit
          minimumFontScale={0.7}
          size={16}
          strong
        >
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} size={10} color="textSecondary" centered style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      <View style={[styles.balance, { maxWidth: Math.max(0, -difference) }]} />
      <View ref={right} onLayout={compareSides} style={[styles.side, styles.right]}>
        {rightBadge && <View style={styles.badge}>{rightBadge}</View>}
        {actions.map(({ icon, ...action }, index) => {
          // One that joins them comes first, and must not take over a press on the next.
          const key = actions.length - index;
          return icon ? (
            <IconButton key={key} icon={icon} size={20} color="primary" {...action} />
          ) : (
            <Pressable key={key} role="button" onPress={action.onPress} style={styles.action}>
              <Text maxFontSizeMultiplier={1.2} size={14} color="primary">
                {action.label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.base,
    paddingBottom: 10,
    borderBottomWidth: 1,
  },
  // As high as a button, so that every header has the same height.
  side: { minWidth: 50, minHeight: 44, flexDirection: 'row', alignItems: 'center' },
  right: { justifyContent: 'flex-end' },
  back: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingVertical: spacing.sm,
    paddingRight: spacing.sm,
  },
  // Beside the narrower side, so that the title stands in the middle of the screen. A long title leaves less of it.
  balance: { flexBasis: 0, flexGrow: 1000 },
  middle: { flexGrow: 1, flexShrink: 1, alignItems: 'center', paddingHorizontal: spacing.sm },
  subtitle: { marginTop: 1 },
  badge: { flexShrink: 0, marginRight: 6 },
  action: {
    minWidth: 44,
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
  },
});
