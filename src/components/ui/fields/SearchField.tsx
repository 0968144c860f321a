import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { Input, type InputProps } from './Input';

interface SearchFieldProps extends Pick<InputProps, 'autoFocus'> {
  value: string;
  onChange: (value: string) => void;
  placeholder: string;
}

export function SearchField({ value, onChange, placeholder, autoFocus }: SearchFieldProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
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
        <Pressable
          role="button"
          aria-label={t('dom_tabs.a11y_clear_search')}
          onPress={() => onChange('')}
          style={styles.clear}
        >
          <Icon name="close-circle" size={18} color={colors.textMuted} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { paddingRight: 44 },
  clear: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: 0,
    width: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
