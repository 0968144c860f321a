import { StyleSheet, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { borderRadius, fontSize, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Writing } from '@/lib/co-writer/client';

interface WritingFieldsProps extends Writing {
  onChange: (changes: Partial<Writing>) => void;
}

/** A sheet of paper: the title, and the text in all the room that is left. */
export function WritingFields({ title, content, onChange }: WritingFieldsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.paper, { backgroundColor: colors.surface, marginBottom: insets.bottom }]}>
      <TextInput
        aria-label={t('co_writer.title_placeholder')}
        placeholder={t('co_writer.title_placeholder')}
        placeholderTextColor={colors.textMuted}
        value={title}
        onChangeText={(text) => onChange({ title: text })}
        style={[styles.field, styles.title, { color: colors.text, borderColor: colors.borderStrong }]}
      />
      <TextInput
        multiline
        aria-label={t('co_writer.content_placeholder')}
        placeholder={t('co_writer.content_placeholder')}
        placeholderTextColor={colors.textMuted}
        value={content}
        onChangeText={(text) => onChange({ content: text })}
        style={[styles.field, styles.content, { color: colors.text }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  paper: { flex: 1, borderRadius: borderRadius.base, overflow: 'hidden', ...shadows.card },
  // The cursor shows the focus, so browsers need not.
  field: { paddingHorizontal: spacing.base, outlineStyle: 'solid', outlineWidth: 0 },
  title: {
    minHeight: 52,
    borderBottomWidth: 1,
    fontSize: fontSize.lg,
    fontWeight: fontWeight.semibold,
  },
  content: {
    flex: 1,
    paddingVertical: spacing.md,
    fontSize: fontSize.base,
    lineHeight: 24,
    textAlignVertical: 'top',
  },
});
