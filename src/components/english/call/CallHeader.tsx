/*
 * Shows the call's title and subtitle between a close button and a clock. The clock keeps its own
 * time and ticks only while `isRunning` is true.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { borderRadius, readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { minutesText } from '@/lib/time';

interface CallHeaderProps {
  title: string;
  subtitle: string;
  /**
   * When this turns false the clock stops at its last reading and isn't set back.
   */
  isRunning: boolean;
  onClose: () => void;
}

/** What the call is about, and how long it has lasted. */
export function CallHeader({ title, subtitle, isRunning, onClose }: CallHeaderProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Added as padding inside the coloured view, so that its background also fills the space behind
  // the status bar.
  const insets = useSafeAreaInsets();
  return (
    <View style={{ paddingTop: insets.top + spacing.sm, backgroundColor: colors.surface }}>
      <View style={styles.row}>
        <IconButton
          icon="x"
          label={t('common.close')}
          size={20}
          onPress={onClose}
          style={[styles.close, { backgroundColor: colors.inputBg }]}
        />
        <View style={styles.middle}>
          <Text role="heading" kind="heading" numberOfLines={1}>
            {title}
          </Text>
          <Text kind="note" color="textSecondary" numberOfLines={1}>
            {subtitle}
          </Text>
        </View>
        <Clock isRunning={isRunning} />
      </View>
    </View>
  );
}

/**
 * A component of its own, so that the tick each second renders only the clock and not the whole
 * header.
 */
function Clock({ isRunning }: { isRunning: boolean }) {
  const { t } = useTranslation();
  // `Date.now` is passed, not called, so React calls it once, at mounting. That moment is where
  // the count begins.
  const [start] = useState(Date.now);
  const [now, setNow] = useState(start);
  useEffect(() => {
    if (!isRunning) return;
    // Reads the time afresh instead of adding a second, so late or skipped ticks don't add up to
    // an error. With a start at 10,000 and a reading at 75,000, the clock shows 65 seconds.
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, [isRunning]);
  return (
    <View accessible style={styles.clock}>
      <Text kind="heading" style={styles.digits}>
        {minutesText((now - start) / 1000)}
      </Text>
      <Text kind="caption" color="textSecondary">
        {t('english.call.elapsed')}
      </Text>
    </View>
  );
}

/**
 * Digits of equal width keep the clock from shifting its neighbours as it counts.
 */
const styles = StyleSheet.create({
  row: {
    ...readableWidth,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.base,
    paddingBottom: spacing.md,
  },
  close: { borderRadius: borderRadius.full },
  middle: { flex: 1 },
  clock: { alignItems: 'flex-end' },
  digits: { fontVariant: ['tabular-nums'] },
});
