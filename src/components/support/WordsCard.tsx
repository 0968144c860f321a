/*
 * Draws a titled, required text field of several lines with a running count below it. The text
 * lives with the caller: each change goes out through `onChange` and comes back as `value`, from
 * which the count is taken.
 */
import { StyleSheet } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';

interface WordsCardProps {
  title: string;
  placeholder: string;
  value: string;
  onChange: (text: string) => void;
}

/**
 * Both the field's limit and the figure after the slash, so the two can't drift apart. The count
 * uses `length`, in which an emoji can take 2 or more.
 */
const mostCharacters = 5000;

/** The field for what a person has to tell, with a count of its characters. */
export function WordsCard({ title, placeholder, value, onChange }: WordsCardProps) {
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
      <Text kind="caption" color="textSecondary" style={styles.count}>
        {value.length}/{mostCharacters}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  field: { minHeight: 140 },
  count: { textAlign: 'right' },
});
