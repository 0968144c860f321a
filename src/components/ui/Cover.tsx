import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';

import { Icon, type IconName } from './Icon';
import { borderRadius } from './theme';

const covers = [
  ['#5B8DEF', '#7BA3F5'],
  ['#FF9F0A', '#FFB84D'],
  ['#34C759', '#5DD67B'],
  ['#AF52DE', '#C77DEB'],
  ['#FF3B67', '#FF7A9A'],
  ['#00A6A6', '#4ECDC4'],
] as const;

/** The cover of something to read. Its place in the list gives it its colour. */
export function Cover({ index, icon }: { index: number; icon: IconName }) {
  return (
    <LinearGradient
      colors={covers[index % covers.length] ?? covers[0]}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={styles.cover}
    >
      <Icon name={icon} size={24} color="#FFF" />
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  cover: {
    width: 52,
    height: 68,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.sm,
  },
});
