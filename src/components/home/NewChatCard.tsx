/*
 * Draws the card that starts a new chat: a title and a paler subtitle on a ColorGround, with an
 * arrow in a white circle at the end of the row. The circle is only drawn; the PressableScale
 * around the whole card takes the press. Heights and text sizes come from useHomeMetrics.
 */
import { StyleSheet, View } from 'react-native';

import { ColorGround } from '@/components/ui/ColorGround';
import { Icon } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { useHomeMetrics } from './useHomeMetrics';

export function NewChatCard({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { newChat } = useHomeMetrics();

  // The arrow takes 0.6 of the circle, rounded to a whole number: a button of 44 gives 26.4, hence
  // 26.
  return (
    <PressableScale onPress={onPress} style={styles.card}>
      <ColorGround style={[styles.fill, { minHeight: newChat.height }]}>
        <View style={styles.texts}>
          <Text numberOfLines={1} size={newChat.title} color="white" style={styles.title}>
            {t('home.start_new_chat')}
          </Text>
          <Text balanced size={newChat.subtitle} style={styles.subtitle}>
            {t('home.chat_description')}
          </Text>
        </View>
        <View style={[styles.button, { width: newChat.button, height: newChat.button }]}>
          <Icon
            name="arrowRight"
            size={Math.round(0.6 * newChat.button)}
            color={colors.primary}
            strokeWidth={2.4}
          />
        </View>
      </ColorGround>
    </PressableScale>
  );
}

/**
 * The shadow belongs to the outer card and the fill to the ground inside it, so both need the same
 * radius for their outlines to match. texts takes the width the circle leaves, so a long title is
 * cut instead of pushing the circle out.
 */
const styles = StyleSheet.create({
  card: { borderRadius: borderRadius.lg, ...shadows.elevated },
  fill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.lg,
    borderRadius: borderRadius.lg,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontWeight: fontWeight.bold },
  subtitle: { color: 'rgba(255, 255, 255, 0.85)' },
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
    backgroundColor: '#FFF',
  },
});
