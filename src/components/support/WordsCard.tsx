import { StyleSheet, Text } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/Input';
import { fontSize, useTheme } from '@/components/ui/theme';

interface WordsCardProps {
  title: string;
  placeholder: string;
  value: string;
  onChange: (text: string) => void;
}

const mostCharacters = 5000;

/** The field for what a person has to tell, with a count of its characters. */
export function WordsCard({ title, placeholder, value, onChange }: WordsCardProps) {
  const { colors } = useTheme();
  return (
    <Card title={`${title} *`}>
      <Input
        aria-label={title}
        placeholder={placeholder}
        value={value}
        onChangeText={onChange}
        maxLength={mostCharacters}
        multiline
        numberOfLines={6}
        style={styles.field}
      />
      <Text style={[styles.count, { color: colors.textSecondary }]}>
        {value.length}/{mostCharacters}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  field: { minHeight: 140, textAlignVertical: 'top' },
  count: { fontSize: fontSize.xs, textAlign: 'right' },
});
