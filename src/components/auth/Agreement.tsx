import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Checkbox } from '@/components/ui/Checkbox';
import { fontSize, useTheme } from '@/components/ui/theme';

interface AgreementProps {
  label: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  children: ReactNode;
}

/** Something to agree to. Only the box is ticked by a tap, since the text holds links to read first. */
export function Agreement({ label, checked, onChange, children }: AgreementProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Checkbox label={label} checked={checked} onChange={onChange} />
      <Text style={[styles.text, { color: colors.textSecondary }]}>{children}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', marginLeft: -12 },
  text: { flex: 1, fontSize: fontSize.sm, lineHeight: 20 },
});
