import { StyleSheet, View } from 'react-native';

import { ColorGround } from '@/components/ui/ColorGround';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing } from '@/components/ui/theme';
import { initial } from '@/lib/text';

/** `standing` tells whether the person's real name is known. */
export function UserCard({ name, standing }: { name: string; standing: string }) {
  return (
    <ColorGround style={styles.card}>
      <View style={styles.avatar}>
        <Text aria-hidden maxFontSizeMultiplier={1.2} size={24} color="primary" style={styles.letter}>
          {initial(name)}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text role="heading" numberOfLines={1} kind="title" color="white">
          {name}
        </Text>
        <Text numberOfLines={1} kind="note" style={styles.standing}>
          {standing}
        </Text>
      </View>
    </ColorGround>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.base,
    padding: spacing.lg,
    borderRadius: borderRadius.lg,
    ...shadows.elevated,
  },
  avatar: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
    backgroundColor: '#FFF',
  },
  letter: { fontWeight: fontWeight.bold },
  texts: { flex: 1, gap: 2 },
  // Keeps its line while it is not known yet.
  standing: { minHeight: 18, color: 'rgba(255, 255, 255, 0.85)' },
});
