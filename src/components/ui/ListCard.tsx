import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type PressableProps } from 'react-native';

import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from './theme';

interface ListCardProps extends Pick<PressableProps, 'onLongPress' | 'onPressOut'> {
  title: string;
  subtitle?: string;
  meta?: string;
  /** A letter in a round badge: white on `avatarColor`, or in the theme's own colours. */
  avatar?: string;
  avatarColor?: string;
  /** An element in such a badge. */
  leading?: ReactNode;
  /** Stands below the texts. */
  children?: ReactNode;
  right?: ReactNode;
  dimmed?: boolean;
  /** Makes the whole card a button, which then holds no other controls. */
  onPress?: () => void;
}

export function ListCard({
  title,
  subtitle,
  meta,
  avatar,
  avatarColor,
  leading,
  children,
  right,
  dimmed,
  onPress,
  ...touch
}: ListCardProps) {
  const { colors } = useTheme();
  const card = [styles.card, { backgroundColor: colors.surface }, dimmed && styles.dimmed];
  const content = (
    <>
      {leading && <View style={[styles.badge, { backgroundColor: colors.infoSoft }]}>{leading}</View>}
      {avatar ? (
        <View style={[styles.badge, { backgroundColor: avatarColor ?? colors.infoSoft }]}>
          <Text
            aria-hidden
            maxFontSizeMultiplier={1.3}
            style={[styles.letter, { color: avatarColor ? '#FFF' : colors.primary }]}
          >
            {avatar}
          </Text>
        </View>
      ) : null}
      <View style={styles.body}>
        <Text numberOfLines={1} style={[styles.title, { color: colors.text }]}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={[styles.subtitle, { color: colors.textSecondary }]}>
            {subtitle}
          </Text>
        ) : null}
        {meta ? (
          <Text numberOfLines={1} style={[styles.meta, { color: colors.textMuted }]}>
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
      role="button"
      onPress={onPress}
      {...touch}
      style={({ pressed }) => [card, pressed && { backgroundColor: colors.surfaceLight }]}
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
  letter: { fontSize: fontSize.md, fontWeight: fontWeight.bold },
  body: { flex: 1, gap: 2 },
  title: { fontSize: fontSize.base, fontWeight: fontWeight.semibold },
  subtitle: { fontSize: fontSize.sm },
  meta: { marginTop: 1, fontSize: fontSize.xs },
  right: { alignItems: 'flex-end' },
});
