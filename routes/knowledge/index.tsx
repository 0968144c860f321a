import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Screen } from '@/components/frame/Screen';
import { Market } from '@/components/knowledge/Market';
import { NewBase } from '@/components/knowledge/NewBase';
import { OwnBases } from '@/components/knowledge/OwnBases';
import { SearchField } from '@/components/ui/fields/SearchField';
import { readableWidth, spacing } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';

export default function KnowledgeScreen() {
  const { t } = useTranslation();
  const [view, setView] = useState<'mine' | 'market'>('mine');
  const [query, setQuery] = useState('');
  const [creating, setCreating] = useState(false);

  return (
    <Screen
      title={t('knowledge.title')}
      rightAction={{ icon: 'plus', label: t('knowledge.create'), onPress: () => setCreating(true) }}
    >
      <View style={styles.head}>
        <ViewSwitch
          current={view}
          onChange={setView}
          views={[
            { value: 'mine', label: t('dom_kbmarket.tab_mine') },
            { value: 'market', label: t('dom_kbmarket.tab_market') },
          ]}
        />
        <SearchField
          value={query}
          onChange={setQuery}
          placeholder={t(
            view === 'mine' ? 'knowledge.kb_search_placeholder' : 'dom_kbmarket.search_placeholder',
          )}
        />
      </View>
      {view === 'mine' ? (
        <OwnBases query={query} onCreate={() => setCreating(true)} />
      ) : (
        <Market query={query} />
      )}
      {creating && (
        <NewBase
          onClose={() => setCreating(false)}
          onCreated={() => {
            setCreating(false);
            setView('mine');
            void dialog.alert(t('knowledge.create_started'), { title: t('common.done') });
          }}
        />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  head: { ...readableWidth, gap: spacing.sm, paddingHorizontal: spacing.base, paddingTop: spacing.sm },
});
