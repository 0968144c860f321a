import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Text } from '@/components/ui/Text';

interface LabelledTextProps {
  label: string;
  text: string;
  style?: StyleProp<ViewStyle>;
}

/** A field that can only be read, with a dash where it is empty. */
export function LabelledText({ label, text, style }: LabelledTextProps) {
  return (
    <View style={[styles.field, style]}>
      <Text kind="note" color="textSecondary">
        {label}
      </Text>
      <Text selectable>{text || '—'}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ field: { gap: 2 } });
