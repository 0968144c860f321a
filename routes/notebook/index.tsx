import { useRouter } from 'expo-router';
import { useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';

import { Screen } from '@/components/frame/Screen';
import { CreateNotebook } from '@/components/notebook/CreateNotebook';
import { EmptyView } from '@/components/ui/EmptyView';
import { ErrorView } from '@/components/ui/ErrorView';
import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { LoadingView } from '@/components/ui/LoadingView';
import { spacing, useTheme } from '@/components/ui/theme';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { Notebook } from '@/lib/notebook/client';
import { useDeleteNotebook, useNotebooks } from '@/lib/notebook/queries';

export default function NotebookScreen() {
  const { t } = useTranslation();
  const [creating, setCreating] = useState(false);
  const notebooks = useNotebooks();

  return (
    <Screen
      title={t('notebook.title')}
      rightAction={{ label: t('common.create'), onPress: () => setCreating(true) }}
    >
      {notebooks.isPending ? (
        <LoadingView message={t('notebook.loading')} />
      ) : notebooks.data ? (
        <NotebookList notebooks={notebooks.data} />
      ) : (
        <ErrorView message={errorText(t, notebooks.error)} onRetry={notebooks.refetch} />
      )}
      {creating && <CreateNotebook onClose={() => setCreating(false)} />}
    </Screen>
  );
}

/** A press opens a notebook, a long one asks whether to delete it. */
function NotebookList({ notebooks }: { notebooks: Notebook[] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const onLongPress = useGestureSafeLongPress();
  const { mutateAsync: deleteNotebook } = useDeleteNotebook();

  const askToDelete = (id: string) =>
    void dialog.confirm({
      title: t('common.delete'),
      message: t('notebook.delete_confirm'),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteNotebook(id),
    });

  if (!notebooks.length) {
    return <EmptyView icon="document-text-outline" message={t('notebook.no_notebooks')} />;
  }
  return (
    <FlatList
      data={notebooks}
      keyExtractor={({ id }) => id}
      contentContainerStyle={styles.list}
      renderItem={({ item: { id, name, record_count } }) => (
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
  );
}

const styles = StyleSheet.create({
  list: { width: '100%', maxWidth: 640, alignSelf: 'center', gap: spacing.md, padding: spacing.base },
});
