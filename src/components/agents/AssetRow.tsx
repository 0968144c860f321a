/*
 * Shows how many sources of one kind an agent has been given, and opens a window to choose others.
 * The row reads the assigned keys and hands them to the window, which works on its own copy until
 * it is confirmed. Confirming sends the old and the new list of keys together, and the window
 * closes when that has ended, well or badly.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';

import { SourceChoices } from '@/components/sources/SourceChoices';
import { SubmitRow } from '@/components/ui/fields/SubmitRow';
import { MenuRow } from '@/components/ui/Menu';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { useBotAssets, useChangeAssets, type AssetKind } from '@/lib/agents';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { toggled, useSources, type Source } from '@/lib/sources/queries';

interface AssetRowProps {
  botId: string;
  kind: AssetKind;
}

/** What an agent may draw on: how much of one kind that is, and behind it the choice. */
export function AssetRow({ botId, kind }: AssetRowProps) {
  const { t } = useTranslation();
  const assets = useBotAssets(botId);
  const [isOpen, setOpen] = useState(false);
  // Undefined until the assets have loaded; the subtitle, the press and the window all depend on
  // it.
  const keys = assets.data?.[kind];
  const { data: notebooks } = useSources('notebooks', { enabled: kind === 'notebooks' });

  /** The server goes on naming notebooks that were deleted. */
  const isGone = (key: string) =>
    kind === 'notebooks' && notebooks !== undefined && !notebooks.some((notebook) => notebook.key === key);

  // Counts only what still exists: of three notebook keys with one deleted, it shows 2. Until the
  // notebooks have loaded, isGone finds nothing gone and all three count.
  function subtitle() {
    if (!keys) return assets.error ? errorText(t, assets.error) : '…';
    const count = keys.filter((key) => !isGone(key)).length;
    return count > 0 ? `${count} ${t('agents.assigned')}` : t('agents.none_assigned');
  }

  // A press without keys loads the assets again instead of opening. The window is mounted only
  // while open, so each opening starts from the assigned keys and drops an unconfirmed choice.
  return (
    <>
      <MenuRow
        icon={kind === 'notebooks' ? 'book' : 'library'}
        label={t(`agents.${kind}`)}
        subtitle={subtitle()}
        onPress={() => (keys ? setOpen(true) : void assets.refetch())}
      />
      {isOpen && keys && (
        <AssetChoice botId={botId} kind={kind} assigned={keys} onClose={() => setOpen(false)} />
      )}
    </>
  );
}

function AssetChoice({
  botId,
  kind,
  assigned,
  onClose,
}: AssetRowProps & { assigned: readonly string[]; onClose: () => void }) {
  const { t } = useTranslation();
  const change = useChangeAssets(botId);
  // The labels are left blank because only the keys go into the change.
  const [chosen, setChosen] = useState<Source[]>(() => assigned.map((key) => ({ key, label: '' })));

  const apply = () =>
    change.mutate(
      { kind, before: assigned, after: chosen.map(({ key }) => key) },
      // What was done before a failure shows by then.
      { onSettled: onClose, onError: (error) => void dialog.alert(errorText(t, error)) },
    );

  // The window's own closing is ignored while the change is pending.
  return (
    <Modal
      visible
      scrollable={false}
      title={t(`agents.${kind}`)}
      onClose={() => !change.isPending && onClose()}
    >
      <ScrollView style={styles.choices}>
        <SourceChoices
          kind={kind === 'notebooks' ? 'notebooks' : 'knowledge'}
          chosen={chosen}
          onToggle={(source) => setChosen(toggled(chosen, source))}
          none={t('agents.no_resources')}
        />
      </ScrollView>
      <SubmitRow label={t('common.confirm')} busy={change.isPending} onSubmit={apply} onCancel={onClose} />
    </Modal>
  );
}

const styles = StyleSheet.create({
  // However many there are, the way on stays in sight.
  choices: { flexGrow: 0, flexShrink: 1, marginBottom: spacing.base },
});
