import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Footer } from '@/components/frame/Footer';
import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { SetRow } from '@/components/questions/SetRow';
import { Button } from '@/components/ui/Button';
import { EmptyView } from '@/components/ui/EmptyView';
import { Input } from '@/components/ui/fields/Input';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import { useCategories, useCreateCategory } from '@/lib/questions/queries';

export default function ManageCategoriesScreen() {
  const { t } = useTranslation();
  const categories = useCategories();
  const [editingId, setEditingId] = useState<number | null>(null);

  return (
    <Screen title={t('questions.manage_sets')}>
      <List
        query={categories}
        items={categories.data}
        keyOf={({ id }) => id}
        loadingText={t('common.loading')}
        empty={<EmptyView icon="folder" message={t('questions.no_sets')} />}
        renderItem={(category) => (
          <SetRow
            key={String(category.id === editingId)}
            category={category}
            isEditing={category.id === editingId}
            onEdit={(isEditing) => setEditingId(isEditing ? category.id : null)}
          />
        )}
      />
      <Footer>
        <CreateSet />
      </Footer>
    </Screen>
  );
}

/** Keeps the name until there is a set of it. */
function CreateSet() {
  const { t } = useTranslation();
  const [name, setName] = useState('');
  const create = useCreateCategory();
  const newName = name.trim();
  const submit = () => create.mutate(newName, { onSuccess: () => setName('') });
  return (
    <View style={styles.create}>
      <Input
        placeholder={t('questions.new_set')}
        value={name}
        onChangeText={setName}
        editable={!create.isPending}
        onSubmitEditing={() => newName && submit()}
        error={create.error ? errorText(t, create.error) : undefined}
        containerStyle={styles.field}
      />
      <Button label={t('common.create')} busy={create.isPending} disabled={!newName} onPress={submit} />
    </View>
  );
}

const styles = StyleSheet.create({
  create: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.sm },
  field: { flex: 1 },
});
