/*
 * Lists the bases a person can use, narrowed by the query, and lets them be opened, asked,
 * reindexed or deleted. The query is matched against the loaded bases together with hits from a
 * search in their files, and the same hits supply the passage on a card. A long press stores the
 * base in `chosen`, which opens the action sheet; its actions then ask for confirmation or hand
 * over to the reindex hook.
 */
import { useRouter } from 'expo-router';
import { useState } from 'react';

import { List } from '@/components/frame/List';
import { EmptyState } from '@/components/ui/EmptyState';
import { EmptyView } from '@/components/ui/EmptyView';
import { LoadingView } from '@/components/ui/LoadingView';
import { ActionSheet, type SheetAction } from '@/components/ui/windows/ActionSheet';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { baseHref, chatWith } from '@/lib/knowledge/address';
import type { KnowledgeBase } from '@/lib/knowledge/client';
import { matchingBases, passageIn } from '@/lib/knowledge/finding';
import { useDeleteBase, useKnowledgeBases, usePassages } from '@/lib/knowledge/queries';

import { BaseCard } from './BaseCard';
import { useAskToReindex } from './useAskToReindex';

interface OwnBasesProps {
  query: string;
  onCreate: () => void;
}

/** A person's own bases, those that a teacher gave them, and public ones that they use. */
export function OwnBases({ query, onCreate }: OwnBasesProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const bases = useKnowledgeBases();
  const { hits, isSearching } = usePassages(query);
  const { mutateAsync: deleteBase } = useDeleteBase();
  const askToReindex = useAskToReindex();
  const [chosen, setChosen] = useState<KnowledgeBase>();

  // The name is put above the question, so that it is clear which base will go.
  const askToDelete = (name: string) =>
    void dialog.confirm({
      title: t('common.delete'),
      message: `${name}\n${t('knowledge.delete_confirm')}`,
      confirmText: t('common.delete'),
      destructive: true,
      // Returns the promise of the deletion, so the dialog can follow how it ends.
      action: () => deleteBase(name),
    });

  // A read-only base can be reindexed but not deleted.
  function actionsFor({ name, read_only }: KnowledgeBase): SheetAction[] {
    const reindex: SheetAction = {
      key: 'reindex',
      icon: 'refresh',
      label: t('knowledge.reindex'),
      onPress: () => askToReindex(name),
    };
    const remove: SheetAction = {
      key: 'delete',
      icon: 'trash',
      label: t('common.delete'),
      danger: true,
      onPress: () => askToDelete(name),
    };
    return read_only ? [reindex] : [reindex, remove];
  }

  // Tells apart two reasons for an empty list: having no base at all, which offers to create one,
  // and a query that nothing fits.
  function nothing() {
    // Looks at the unfiltered data, so someone without bases gets the offer even with words in the
    // search field.
    if (bases.data?.length === 0) {
      return (
        <EmptyState
          icon="bookOpen"
          text={t('knowledge.no_knowledge')}
          hint={t('knowledge.create_first')}
          actionLabel={t('knowledge.create')}
          onAction={onCreate}
        />
      );
    }
    // While the search in the files is still running, a hit may yet bring a base into the list, so
    // it is too early to say that nothing matched.
    return isSearching ? <LoadingView /> : <EmptyView icon="search" message={t('knowledge.no_match')} />;
  }

  // The key joins source and ref, which keeps bases apart if two sources use the same ref. Public
  // bases get no `onMenu`, so neither of the actions can be reached for them.
  return (
    <>
      <List
        query={bases}
        items={bases.data && matchingBases(bases.data, query, hits)}
        keyOf={({ source, ref }) => `${source} ${ref}`}
        loadingText={t('knowledge.loading')}
        empty={nothing()}
        renderItem={(base, index) => (
          <BaseCard
            base={base}
            index={index}
            passage={passageIn(base.name, hits)}
            onOpen={() => router.navigate(baseHref(base))}
            onAsk={() => router.navigate(chatWith(base.ref))}
            onMenu={base.source === 'public' ? undefined : () => setChosen(base)}
          />
        )}
      />
      <ActionSheet
        visible={chosen !== undefined}
        title={chosen?.name}
        actions={chosen ? actionsFor(chosen) : []}
        onClose={() => setChosen(undefined)}
      />
    </>
  );
}
