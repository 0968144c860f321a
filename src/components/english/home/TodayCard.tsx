/*
 * Shows the day's learned, reviewed and mastered words on a coloured card. The title is there at
 * once, and the figures join it when the stats arrive.
 */
import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { EnglishStats } from '@/lib/english/client';

/** How many words the day has brought so far. */
export function TodayCard({ today }: { today?: EnglishStats['today'] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // The empty object lets the names be read before the stats are there; all three are then
  // undefined.
  const { learned, mastered, reviewed_words } = today ?? {};
  // Either of these two is enough to show the row, and the gaps are filled with 0: learned 5 alone
  // gives 5, 0 and 0. A reviewed count alone doesn't open it, so zeros aren't shown as facts when
  // neither figure is known.
  const isKnown = learned !== undefined || mastered !== undefined;
  return (
    <View style={[styles.card, { backgroundColor: colors.primary }]}>
      <Text kind="heading" color="white">
        {t('english.home.today_summary')}
      </Text>
      {isKnown && (
        <View style={styles.figures}>
          <Text color="white">{t('english.home.today_learned', { n: learned ?? 0 })}</Text>
          <Text color="white">{t('english.home.today_reviewed', { n: reviewed_words ?? 0 })}</Text>
          <Text color="white">{t('english.home.today_mastered', { n: mastered ?? 0 })}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // As high before the figures are there.
  card: { minHeight: 86, gap: spacing.sm, padding: spacing.base, borderRadius: borderRadius.base },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.lg, rowGap: spacing.xs },
});
