import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { borderRadius, fontSize, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { PickedFile } from '@/lib/intake';

interface PickedFilesProps {
  files: readonly PickedFile[];
  /** Without it they stay, as while they are being uploaded. */
  onRemove?: (file: PickedFile) => void;
  /** Shows one of them. */
  onOpen?: (file: PickedFile) => void;
  /** One to a line with its size, instead of small ones side by side. */
  asRows?: boolean;
}

/** What will go out, each with a mark that takes it out again. */
export function PickedFiles({ files, onRemove, onOpen, asRows = false }: PickedFilesProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  if (files.length === 0) return null;

  const items = files.map((file, index) => (
    <View
      key={index}
      style={[
        styles.file,
        !asRows && styles.chip,
        { backgroundColor: colors.surfaceLight, borderColor: colors.borderStrong },
      ]}
    >
      <Pressable
        role={onOpen && 'button'}
        disabled={!onOpen}
        onPress={() => onOpen?.(file)}
        onLongPress={onRemove && (() => onRemove(file))}
        style={styles.name}
      >
        <Icon
          name={file.mimeType.startsWith('image/') ? 'image' : 'paperclip'}
          size={16}
          color={colors.primary}
          style={styles.icon}
        />
        <Text numberOfLines={1} style={[styles.text, { color: colors.text }]}>
          {file.name}
        </Text>
        {asRows && file.size > 0 && (
          <Text style={[styles.size, { color: colors.textMuted }]}>{(file.size / 1024).toFixed(1)} KB</Text>
        )}
      </Pressable>
      {onRemove && (
        <Pressable
          role="button"
          aria-label={`${t('dom_ws.attachment_remove')}: ${file.name}`}
          onPress={() => onRemove(file)}
          style={styles.remove}
        >
          <Icon name="x" size={16} color={colors.textSecondary} />
        </Pressable>
      )}
    </View>
  ));

  if (asRows) return <View style={styles.rows}>{items}</View>;
  return (
    <ScrollView style={styles.strip} contentContainerStyle={styles.chips} keyboardShouldPersistTaps="handled">
      {items}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // Leaves room for the conversation and the keyboard, however many there are.
  strip: { flexGrow: 0, maxHeight: 150 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  rows: { gap: spacing.sm },
  file: { flexDirection: 'row', alignItems: 'center', borderWidth: 1, borderRadius: borderRadius.md },
  chip: { maxWidth: '48%' },
  name: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.md,
  },
  icon: { flexShrink: 0 },
  text: { flexShrink: 1, fontSize: fontSize.sm },
  size: { marginLeft: 'auto', fontSize: fontSize.xs },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
