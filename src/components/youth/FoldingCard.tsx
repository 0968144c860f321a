import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { fontWeight, useTheme } from '@/components/ui/theme';

interface FoldingCardProps {
  title: string;
  destructive?: boolean;
  isOpen: boolean;
  onToggle: () => void;
  children: ReactNode;
}

/** A card of which only the title shows until it is pressed. */
export function FoldingCard({ title, destructive = false, isOpen, onToggle, children }: FoldingCardProps) {
  const { colors } = useTheme();
  return (
    <Card>
      <Pressable role="button" aria-expanded={isOpen} onPress={onToggle} style={styles.row}>
        <Text style={[styles.title, { color: destructive ? colors.error : colors.text }]}>{title}</Text>
        <Icon name={isOpen ? 'chevronUp' : 'chevronDown'} size={18} color={colors.textMuted} />
      </Pressable>
      {isOpen && children}
    </Card>
  );
}

const styles = StyleSheet.create({
  // The card's own padding is part of what can be pressed.
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', marginVertical: -8 },
  title: { flex: 1, fontSize: 16, fontWeight: fontWeight.semibold },
});
