import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Input } from '@/components/ui/fields/Input';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { QuestionCategory } from '@/lib/questions/client';
import { useDeleteCategory, useRenameCategory } from '@/lib/questions/queries';

interface SetRowProps {
  category: QuestionCategory;
  isEditing: boolean;
  onEdit: (isEditing: boolean) => void;
}

/** A set with its number of questions. It can be renamed where it stands, and deleted. */
export function SetRow({ category, isEditing, onEdit }: SetRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { mutateAsync: deleteCategory } = useDeleteCategory();
  const { id, name, entry_count } = category;

  const askToDelete = () =>
    void dialog.confirm({
      title: t('common.delete'),
      message: t('questions.delete_set_confirm'),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteCategory(id),
    });

  return (
    <View style={[styles.row, { backgroundColor: colors.surface }]}>
      <Icon name="folder" color={colors.primary} />
      {isEditing ? (
        <Rename category={category} onDone={() => onEdit(false)} />
      ) : (
        <>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <Text kind="note" color="textSecondary">
            {entry_count}
          </Text>
          <IconButton icon="pencil" label={`${t('common.edit')}: ${name}`} onPress={() => onEdit(true)} />
          <IconButton icon="trash" label={`${t('common.delete')}: ${name}`} onPress={askToDelete} />
        </>
      )}
    </View>
  );
}

/** Keeps what was typed where the server refuses it. */
function Rename({ category: { id, name }, onDone }: { category: QuestionCategory; onDone: () => void }) {
  const { t } = useTranslation();
  const [text, setText] = useState(name);
  const rename = useRenameCategory();
  const newName = text.trim();
  const submit = () => rename.mutate({ id, name: newName }, { onSuccess: onDone });
  return (
    <>
      <Input
        autoFocus
        aria-label={t('questions.new_set')}
        value={text}
        onChangeText={setText}
        editable={!rename.isPending}
        onSubmitEditing={() => newName && submit()}
        error={rename.error ? errorText(t, rename.error) : undefined}
        containerStyle={styles.name}
      />
      <IconButton
        icon="check"
        label={t('common.save')}
        color="primary"
        disabled={!newName || rename.isPending}
        onPress={submit}
      />
      <IconButton icon="x" label={t('common.cancel')} onPress={onDone} />
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.base,
    paddingVertical: spacing.xs,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  name: { flex: 1 },
});
