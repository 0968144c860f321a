import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { borderRadius } from '@/components/ui/theme';

import { pickFace, pickGradient } from './face';

interface TutorAvatarProps {
  /** What the face is drawn from, where nothing else decides it: the agent's id. */
  seed: string;
  name: string;
  emoji?: string;
  color?: string;
  size?: number;
}

/** The face of an agent, the same on every device. */
export function TutorAvatar({ seed, name, emoji, color, size = 52 }: TutorAvatarProps) {
  const key = seed || name;
  return (
    <LinearGradient
      role="img"
      aria-label={name}
      colors={pickGradient(key, color)}
      start={{ x: 0.15, y: 0.1 }}
      end={{ x: 0.85, y: 0.95 }}
      style={[styles.face, { width: size, height: size }]}
    >
      <Icon name={pickFace(key, name, emoji)} size={Math.round(size * 0.46)} color="#FFF" strokeWidth={1.9} />
    </LinearGradient>
  );
}

const styles = StyleSheet.create({
  face: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', borderRadius: borderRadius.full },
});
