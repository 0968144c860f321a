import { useNavigation, useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { EmptyState } from '@/components/ui/EmptyState';
import { Badge } from '@/components/ui/figures/Badge';
import { ListCard } from '@/components/ui/ListCard';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation, type Translate } from '@/i18n';
import type { CoWriterDocument } from '@/lib/co-writer/client';
import { useCreateDocument, useDeleteDocument, useDocuments } from '@/lib/co-writer/queries';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { agoText, useNow } from '@/lib/time';

/** What someone has written. A press opens a document, a long one asks whether to delete it. */
export default function CoWriterListScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const navigation = useNavigation();
  const now = useNow();
  const onLongPress = useGestureSafeLongPress();
  const documents = useDocuments();
  const creating = useCreateDocument();
  const { mutateAsync: deleteDocument } = useDeleteDocument();

  const open = (docId: string) =>
    router.navigate({ pathname: '/(workspace)/co-writer/[docId]', params: { docId } });

  function create() {
    if (creating.isPending) return;
    creating.mutate(t('common.untitled'), {
      onSuccess: ({ id }) => navigation.isFocused() && open(id),
      onError: () => void dialog.alert(t('co_writer.failed_create')),
    });
  }

  const askToDelete = (id: string) =>
    void dialog.confirm({
      title: t('common.delete'),
      message: t('co_writer.delete_confirm'),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteDocument(id),
      explain: (error) => errorText(t, error, t('common.delete_failed')),
    });

  return (
    <Screen
      title={t('co_writer.title')}
      rightAction={{
        icon: 'plus',
        label: t('co_writer.new_document'),
        busy: creating.isPending,
        onPress: create,
      }}
    >
      <List
        query={documents}
        items={documents.data}
        keyOf={({ id }) => id}
        loadingText={t('co_writer.loading')}
        empty={
          <EmptyState
            icon="pencil-outline"
            text={t('co_writer.no_documents')}
            actionLabel={t('co_writer.new_document')}
            onAction={create}
          />
        }
        renderItem={(document) => (
          <ListCard
            title={document.title || t('common.untitled')}
            subtitle={stateOf(t, document, now)}
            right={
              <Badge
                label={t(document.status === 'done' ? 'co_writer.done' : 'co_writer.in_progress')}
                tone={document.status === 'done' ? 'good' : 'busy'}
              />
            }
            onPress={() => open(document.id)}
            {...onLongPress(() => askToDelete(document.id))}
          />
        )}
      />
    </Screen>
  );
}

/** How long it is and when it was last changed, as far as the server says. */
function stateOf(t: Translate, { word_count, updated_at }: CoWriterDocument, now: number): string {
  const time = agoText(t, updated_at, now);
  return [
    word_count > 0 && `${word_count.toLocaleString()} ${t('co_writer.chars', { count: word_count })}`,
    // "Just now" stands alone elsewhere.
    time && t('co_writer.last_edited', { time: time.toLowerCase() }),
  ]
    .filter(Boolean)
    .join(' · ');
}
