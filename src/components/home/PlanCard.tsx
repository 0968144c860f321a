/*
 * Draws a card with two press areas side by side: the icon with its texts calls onOpen, the pill
 * calls onCreate. The areas are siblings, not one inside the other, so a press on the pill doesn't
 * open the paths as well. The outer View draws the surface and takes no press itself.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { useHomeMetrics } from './useHomeMetrics';

interface PlanCardProps {
  onOpen: () => void;
  onCreate: () => void;
}

/** Leads to the learning paths; the pill beside them begins a new one. */
export function PlanCard({ onOpen, onCreate }: PlanCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { plan } = useHomeMetrics();

  // Card and pill get a minimum height, not a fixed one, so they can grow where a text wraps or
  // the system font is large.
  return (
    <View style={[styles.card, { minHeight: plan.height, backgroundColor: colors.surface }]}>
      <PressableScale onPress={onOpen} style={styles.open}>
        <View style={[styles.icon, { backgroundColor: colors.infoSoft }]}>
          <Icon name="graduationCap" size={plan.icon} color={colors.primary} />
        </View>
        <View style={styles.texts}>
          <Text size={plan.title} style={styles.title}>
            {t('learning.title')}
          </Text>
          <Text size={plan.subtitle} color="textSecondary">
            {t('home.plan_guide_sub')}
          </Text>
        </View>
      </PressableScale>
      <Pressable role="button" onPress={onCreate} style={styles.target}>
        <View style={[styles.pill, { minHeight: plan.pill, backgroundColor: colors.primary }]}>
          <Text size={plan.subtitle} strong color="white">
            {t('home.plan_make')}
          </Text>
        </View>
      </Pressable>
    </View>
  );
}

/**
 * open stretches to the full height of the card, so a press above or below the texts counts too.
 * For that the card has no vertical padding, and open brings its own. The space between the two
 * areas is the left padding of target, which makes it part of the pill's press area.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 14,
    borderRadius: borderRadius.lg,
    ...shadows.card,
  },
  open: {
    flex: 1,
    alignSelf: 'stretch',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.md,
  },
  icon: { padding: spacing.sm, borderRadius: borderRadius.md },
  texts: { flex: 1, gap: 2 },
  title: { fontWeight: fontWeight.bold },
  target: { minHeight: 44, justifyContent: 'center', paddingLeft: spacing.sm },
  pill: { justifyContent: 'center', paddingHorizontal: 14, borderRadius: borderRadius.full },
});
