import { Children, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { CountBadge } from '@/components/ui/figures/CountBadge';

import { Icon, type IconName } from './Icon';
import { Pressable } from './Pressable';
import { Rows } from './Rows';
import { Text } from './Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from './theme';

/** A card of rows, divided by lines, with an optional title over it. */
export function MenuSection({ title, children }: { title?: string; children: ReactNode }) {
  const { colors } = useTheme();
  const rows = Children.toArray(children);

  return (
    <View style={styles.section}>
      {title ? (
        <Text kind="note" strong color="textSecondary" style={styles.title}>
          {title}
        </Text>
      ) : null}
      <View style={[styles.card, { backgroundColor: colors.surface }]}>
        <Rows items={rows}>
          {(row, index) => (
            <View key={index} style={index > 0 && [styles.divider, { borderColor: colors.borderStrong }]}>
              {row}
            </View>
          )}
        </Rows>
      </View>
    </View>
  );
}

interface MenuRowProps {
  icon: IconName;
  label: string;
  subtitle?: string;
  /** How many things wait behind this row. */
  count?: number;
  /** Leads out of the app. */
  external?: boolean;
  destructive?: boolean;
  /** What it started is still running. */
  busy?: boolean;
  onPress: () => void;
}

export function MenuRow({ count = 0, external = false, busy = false, onPress, ...texts }: MenuRowProps) {
  const { colors } = useTheme();
  return (
    <Pressable role="button" aria-busy={busy} disabled={busy} onPress={onPress} style={styles.row}>
      <RowTexts {...texts} />
      <CountBadge count={count} />
      {busy ? (
        <ActivityIndicator size="small" color={colors.textMuted} />
      ) : (
        <Icon name={external ? 'open-outline' : 'chevronRight'} size={18} color={colors.textMuted} />
      )}
    </Pressable>
  );
}

interface MenuSwitchProps extends RowTextsProps {
  on: boolean;
  /** A change of it is being saved. */
  busy?: boolean;
  onChange: (on: boolean) => void;
}

/** A row that is a switch as a whole. */
export function MenuSwitch({ on, busy = false, onChange, ...texts }: MenuSwitchProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="switch"
      aria-checked={on}
      aria-busy={busy}
      disabled={busy}
      onPress={() => onChange(!on)}
      style={styles.row}
    >
      <RowTexts {...texts} />
      {busy && <ActivityIndicator size="small" color={colors.primary} />}
      <View style={[styles.track, { backgroundColor: on ? colors.primary : colors.textMuted }]}>
        <View style={[styles.thumb, on && styles.thumbOn]} />
      </View>
    </Pressable>
  );
}

type RowTextsProps = Pick<MenuRowProps, 'icon' | 'label' | 'subtitle' | 'destructive'>;

function RowTexts({ icon, label, subtitle, destructive = false }: RowTextsProps) {
  const { colors } = useTheme();
  return (
    <>
      <Icon name={icon} size={22} color={destructive ? colors.error : colors.primary} />
      <View style={styles.texts}>
        <Text color={destructive ? 'error' : 'text'} style={styles.label}>
          {label}
        </Text>
        {subtitle ? (
          <Text kind="note" color="textSecondary">
            {subtitle}
          </Text>
        ) : null}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  title: { paddingHorizontal: spacing.xs },
  card: { borderRadius: borderRadius.base, overflow: 'hidden', ...shadows.card },
  divider: { borderTopWidth: StyleSheet.hairlineWidth },
  // As high as a row with a subtitle, so that nothing moves when one arrives.
  row: {
    minHeight: 62,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: 10,
    paddingHorizontal: spacing.base,
  },
  texts: { flex: 1, gap: 2 },
  label: { fontWeight: fontWeight.medium },
  track: { width: 44, height: 26, padding: 2, borderRadius: borderRadius.full },
  thumb: { width: 22, height: 22, borderRadius: borderRadius.full, backgroundColor: '#FFF' },
  thumbOn: { alignSelf: 'flex-end' },
});
