import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';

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
        <Text size={16} strong color={destructive ? 'error' : 'text'} style={styles.title}>
          {title}
        </Text>
        <Icon name={isOpen ? 'chevronUp' : 'chevronDown'} size={18} color={colors.textMuted} />
      </Pressable>
      {isOpen && children}
    </Card>
  );
}

const styles = StyleSheet.create({
  // The card's own padding is part of what can be pressed.
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', marginVertical: -8 },
  title: { flex: 1 },
});
