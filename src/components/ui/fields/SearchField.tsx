import { StyleSheet, View } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
import { useTranslation } from '@/i18n';

import { Input, type InputProps } from './Input';

interface SearchFieldProps extends Pick<InputProps, 'autoFocus'> {
  value: string;
  onChange: (value: string) => void;
  placeholder: string;
}

export function SearchField({ value, onChange, placeholder, autoFocus }: SearchFieldProps) {
  const { t } = useTranslation();
  return (
    <View>
      <Input
        icon="search"
        autoFocus={autoFocus}
        value={value}
        onChangeText={onChange}
        placeholder={placeholder}
        autoCorrect={false}
        returnKeyType="search"
        style={styles.field}
      />
      {value !== '' && (
        <IconButton
          icon="close-circle"
          label={t('dom_tabs.a11y_clear_search')}
          color="textMuted"
          onPress={() => onChange('')}
          style={styles.clear}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { paddingRight: 44 },
  clear: { position: 'absolute', top: 0, bottom: 0, right: 0 },
});
