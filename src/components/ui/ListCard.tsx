import type { ReactNode } from 'react';
import { StyleSheet, View, type PressableProps } from 'react-native';

import { CheckMark } from './fields/Checkbox';
import { Pressable } from './Pressable';
import { Text } from './Text';
import { borderRadius, shadows, spacing, useTheme, type ColorName } from './theme';

interface ListCardProps extends Pick<PressableProps, 'onLongPress' | 'onPressOut' | 'disabled'> {
  title: string;
  subtitle?: string;
  meta?: string;
  /** A letter in a round badge, in the theme's own colours unless given others. */
  avatar?: string;
  avatarColors?: { ink: ColorName; ground: ColorName };
  /** An element in such a badge. */
  leading?: ReactNode;
  /** Stands below the texts. */
  children?: ReactNode;
  right?: ReactNode;
  dimmed?: boolean;
  /** Makes the whole card a button, which then holds no other controls. */
  onPress?: () => void;
  /** Makes it a box to tick instead. */
  checked?: boolean;
}

export function ListCard({
  title,
  subtitle,
  meta,
  avatar,
  avatarColors = { ink: 'primary', ground: 'infoSoft' },
  leading,
  children,
  right,
  dimmed,
  onPress,
  checked,
  ...touch
}: ListCardProps) {
  const { colors } = useTheme();
  const card = [styles.card, { backgroundColor: colors.surface }, dimmed && styles.dimmed];
  const content = (
    <>
      {checked !== undefined && <CheckMark checked={checked} />}
      {leading && <View style={[styles.badge, { backgroundColor: colors.infoSoft }]}>{leading}</View>}
      {avatar ? (
        <View style={[styles.badge, { backgroundColor: colors[avatarColors.ground] }]}>
          <Text aria-hidden maxFontSizeMultiplier={1.3} kind="heading" color={avatarColors.ink}>
            {avatar}
          </Text>
        </View>
      ) : null}
      <View style={styles.body}>
        <Text numberOfLines={1} strong>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} kind="note" color="textSecondary">
            {subtitle}
          </Text>
        ) : null}
        {meta ? (
          <Text numberOfLines={1} kind="caption" color="textSecondary" style={styles.meta}>
            {meta}
          </Text>
        ) : null}
        {children}
      </View>
      {right && <View style={styles.right}>{right}</View>}
    </>
  );

  if (!onPress) return <View style={card}>{content}</View>;
  return (
    <Pressable
      role={checked === undefined ? 'button' : 'checkbox'}
      aria-checked={checked}
      onPress={onPress}
      {...touch}
      style={card}
    >
      {content}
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
  dimmed: { opacity: 0.55 },
  badge: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  body: { flex: 1, gap: 2 },
  meta: { marginTop: 1 },
  right: { alignItems: 'flex-end' },
});
