/*
 * Lists published bases that match the search words and opens the page of the one that is tapped.
 * The query goes to `useMarket`, whose result drives both the list and its loading and error
 * handling in List. The id serves as the key and as the `ref` in the route.
 */
import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';

import { List } from '@/components/frame/List';
import { EmptyView } from '@/components/ui/EmptyView';
import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useMarket } from '@/lib/knowledge/queries';

/** What others have published, as far as it holds the words. */
export function Market({ query }: { query: string }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  // Gets the words as typed, spaces included; they are trimmed below just to choose the empty
  // message.
  const market = useMarket(query);

  // An empty result is worded by its cause: a search for "math" without hits says that nothing
  // matched, while an empty or blank query says that the market is empty. A creator without a
  // display name is shown as a dash.
  return (
    <List
      query={market}
      items={market.data}
      keyOf={({ id }) => id}
      empty={
        <EmptyView
          icon="bookOpen"
          message={t(query.trim() ? 'knowledge.no_match' : 'dom_kbmarket.empty_market')}
        />
      }
      renderItem={({ id, name, description, creator_display_name, mount_users: n }) => (
        <ListCard
          title={name}
          right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
          onPress={() => router.navigate({ pathname: '/knowledge/public/[ref]', params: { ref: id } })}
        >
          {description ? (
            <Text numberOfLines={2} kind="note" color="textSecondary">
              {description}
            </Text>
          ) : null}
          <Text numberOfLines={1} kind="caption" color="textSecondary" style={styles.origin}>
            {`${t('dom_kbmarket.used_by', { n })}  ·  ${t('dom_kbmarket.created_by', {
              name: creator_display_name || '—',
            })}`}
          </Text>
        </ListCard>
      )}
    />
  );
}

const styles = StyleSheet.create({ origin: { marginTop: 1 } });
