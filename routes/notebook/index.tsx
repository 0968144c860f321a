import { useRouter } from 'expo-router';
import { useState } from 'react';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { CreateNotebook } from '@/components/notebook/CreateNotebook';
import { EmptyState } from '@/components/ui/EmptyState';
import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { useTheme } from '@/components/ui/theme';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { useDeleteNotebook, useNotebooks } from '@/lib/notebook/queries';

/** A press opens a notebook, a long one asks whether to delete it. */
export default function NotebookScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const onLongPress = useGestureSafeLongPress();
  const notebooks = useNotebooks();
  const { mutateAsync: deleteNotebook } = useDeleteNotebook();
  const [creating, setCreating] = useState(false);
  const startNotebook = () => setCreating(true);

  const askToDelete = (id: string) =>
    void dialog.confirm({
      title: t('common.delete'),
      message: t('notebook.delete_confirm'),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteNotebook(id),
    });

  return (
    <Screen
      title={t('notebook.title')}
      rightAction={{ icon: 'plus', label: t('common.create'), onPress: startNotebook }}
    >
      <List
        query={notebooks}
        items={notebooks.data}
        keyOf={({ id }) => id}
        loadingText={t('notebook.loading')}
        empty={
          <EmptyState
            icon="document-text-outline"
            text={t('notebook.no_notebooks')}
            actionLabel={t('notebook.create_title')}
            onAction={startNotebook}
          />
        }
        renderItem={({ id, name, record_count }) => (
          <ListCard
            leading={<Icon name="fileText" color={colors.primary} />}
            title={name}
            subtitle={t('notebook.records_count', { count: record_count })}
            right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
            onPress={() => router.navigate({ pathname: '/notebook/[id]', params: { id } })}
            {...onLongPress(() => askToDelete(id))}
          />
        )}
      />
      {creating && <CreateNotebook onClose={() => setCreating(false)} />}
    </Screen>
  );
}
