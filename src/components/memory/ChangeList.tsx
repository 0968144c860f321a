import { List } from '@/components/frame/List';
import { EmptyView } from '@/components/ui/EmptyView';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { useSnapshotChanges } from '@/lib/memory/queries';

const signs = {
  added: { sign: '+', color: 'successText' },
  removed: { sign: '−', color: 'dangerText' },
  modified: { sign: '~', color: 'warningText' },
} as const;

/** How the memory of a part of the app changed, the latest first. */
export function ChangeList({ surface }: { surface: string }) {
  const { t } = useTranslation();
  const changes = useSnapshotChanges(surface);
  return (
    <List
      query={changes}
      items={changes.data}
      keyOf={(change) => changes.data?.indexOf(change) ?? 0}
      empty={<EmptyView icon="clock" message={t('memory.no_changes')} />}
      renderItem={({ kind, label, entity_id, ts }) => (
        <ListCard
          leading={
            <Text kind="heading" color={signs[kind].color}>
              {signs[kind].sign}
            </Text>
          }
          title={label || entity_id}
          subtitle={ts}
        />
      )}
    />
  );
}
