import type { ReactElement } from 'react';

import { List } from '@/components/frame/List';
import { Button } from '@/components/ui/Button';
import { ListNotice } from '@/components/ui/ListNotice';
import { useTranslation } from '@/i18n';
import type { usePagedQuery } from '@/lib/query';

interface PagedListProps<Item extends { id: string }> {
  list: ReturnType<typeof usePagedQuery<Item>>;
  renderItem: (item: Item) => ReactElement;
}

/** Records of money, of which more come when they are asked for. */
export function PagedList<Item extends { id: string }>({ list, renderItem }: PagedListProps<Item>) {
  const { t } = useTranslation();
  return (
    <List
      pulls={false}
      query={list}
      items={list.items}
      keyOf={({ id }) => id}
      renderItem={renderItem}
      empty={<ListNotice text={t('common.no_data')} />}
      onEndReached={() => undefined}
      footer={
        list.hasMore ? (
          <Button kind="quiet" label={t('distribution.load_more')} onPress={list.loadMore} />
        ) : null
      }
    />
  );
}
