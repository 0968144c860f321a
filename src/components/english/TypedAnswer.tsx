import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface TypedAnswerProps {
  text: string;
  placeholder: string;
  autoFocus?: boolean;
  /** It is on its way to the server. */
  isSending: boolean;
  /** It was graded, and can't be changed any more. */
  isGraded: boolean;
  onChange: (text: string) => void;
  onSubmit: () => void;
}

/** An answer that is written, without help from the keyboard. */
export function TypedAnswer(props: TypedAnswerProps) {
  const { text, placeholder, autoFocus, isSending, isGraded, onChange, onSubmit } = props;
  const { t } = useTranslation();
  return (
    <View style={styles.answer}>
      <Input
        autoFocus={autoFocus}
        autoCapitalize="none"
        autoCorrect={false}
        spellCheck={false}
        placeholder={placeholder}
        value={text}
        editable={!isGraded && !isSending}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
      />
      {!isGraded && <Button label={t('english.learn.check')} busy={isSending} onPress={onSubmit} />}
    </View>
  );
}

const styles = StyleSheet.create({ answer: { gap: spacing.md } });
