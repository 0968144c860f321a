import { useRouter } from 'expo-router';

import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { CollectionCard } from '@/components/reading/CollectionCard';
import { EmptyState } from '@/components/ui/EmptyState';
import { useTranslation } from '@/i18n';
import { useWorkspaces } from '@/lib/reading/queries';

/** The collections that someone reads. It opens by its address only. */
export default function ReadingListScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const workspaces = useWorkspaces();
  const add = () => router.navigate('/reading/new');

  return (
    <Screen
      title={t('reading.title')}
      isTab
      rightAction={{ icon: 'plus', label: t('reading.new_title'), onPress: add }}
    >
      <List
        query={workspaces}
        items={workspaces.data}
        keyOf={({ workspace_id }) => workspace_id}
        empty={
          <EmptyState
            icon="bookOpen"
            text={t('reading.empty')}
            hint={t('reading.empty_hint')}
            actionLabel={t('reading.new')}
            onAction={add}
          />
        }
        renderItem={(workspace, index) => (
          <CollectionCard
            workspace={workspace}
            index={index}
            onPress={() =>
              router.navigate({
                pathname: '/reading/[workspaceId]',
                params: { workspaceId: workspace.workspace_id },
              })
            }
          />
        )}
      />
    </Screen>
  );
}
