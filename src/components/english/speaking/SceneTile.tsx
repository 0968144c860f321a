import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { cleanCardTitle } from '@/lib/english/scenes';
import type { SceneCard } from '@/lib/english/speakingClient';
import { ownKey } from '@/lib/ownKey';

/** One of two scenes side by side. It starts a call. */
export function SceneTile({ scene, level }: { scene: SceneCard; level: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const { id, title, level_variant, task_points } = scene;
  const count = task_points.length;
  return (
    <Pressable
      role="button"
      onPress={() =>
        router.navigate({ pathname: '/english/call', params: { cardId: id, level, own: ownKey } })
      }
      style={styles.half}
    >
      <Card style={styles.card}>
        <View style={[styles.sign, { backgroundColor: colors.infoSoft }]}>
          <Icon name="headset" size={18} color={colors.primary} />
        </View>
        <Text strong numberOfLines={2}>
          {cleanCardTitle(title, level_variant)}
        </Text>
        {task_points[0]?.goal ? (
          <Text kind="note" color="textSecondary" numberOfLines={1}>
            {task_points[0].goal}
          </Text>
        ) : null}
        {count > 0 && (
          <Text kind="caption" color="textSecondary">
            {t('english.speaking.tasks_n', { n: count })}
          </Text>
        )}
      </Card>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  card: { flexGrow: 1, gap: spacing.xs, padding: spacing.md },
  sign: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
});
