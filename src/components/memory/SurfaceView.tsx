import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { CountBadge } from '@/components/ui/figures/CountBadge';
import { Text } from '@/components/ui/Text';
import { borderRadius, readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import type { SnapshotRefreshResult } from '@/lib/memory/client';
import { useSubmitChanges, useSurfaceSnapshot } from '@/lib/memory/queries';

import { ChangeList } from './ChangeList';
import { EntityList } from './EntityList';
import { MentorList } from './MentorList';

/** What one part of the app remembers, how that changed, and the changes that wait to be submitted. */
export function SurfaceView({ surface }: { surface: string }) {
  const { t } = useTranslation();
  const { fontScale } = useWindowDimensions();
  const [view, setView] = useState<'snapshot' | 'changes'>('snapshot');
  const [search, setSearch] = useState('');
  const snapshot = useSurfaceSnapshot(surface);
  const submit = useSubmitChanges(surface);
  const pending = snapshot.data?.pending ?? 0;

  async function submitChanges() {
    try {
      await submit.mutateAsync();
    } catch (error) {
      await dialog.alert(errorText(t, error));
    }
  }

  return (
    <>
      <View style={styles.top}>
        <View style={styles.bar}>
          <ViewSwitch
            views={[
              { value: 'snapshot', label: t('memory.snapshot') },
              { value: 'changes', label: t('memory.changes') },
            ]}
            current={view}
            onChange={setView}
            style={[styles.views, { minWidth: 170 * fontScale }]}
          />
          <View style={styles.submit}>
            <Button
              label={t('memory.submit_update')}
              busy={submit.isPending}
              disabled={pending === 0}
              onPress={() => void submitChanges()}
            />
            <CountBadge count={pending} style={styles.badge} />
          </View>
        </View>
        {submit.data && <Submitted result={submit.data} />}
      </View>
      {view === 'changes' ? (
        <ChangeList surface={surface} />
      ) : surface === 'partner' ? (
        <MentorList search={search} onSearch={setSearch} />
      ) : (
        <EntityList snapshot={snapshot} search={search} onSearch={setSearch} />
      )}
    </>
  );
}

function Submitted({ result: { added, modified, removed, pending } }: { result: SnapshotRefreshResult }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.result, { backgroundColor: colors.successSoft }]}>
      <Text role="status" kind="note" strong centered color="successText">
        {`+${added} ~${modified} −${removed}`}
        {pending > 0 && ` · ${pending} ${t('memory.pending')}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  top: { ...readableWidth, gap: spacing.sm, paddingTop: spacing.base, paddingHorizontal: spacing.base },
  // Large letters take a second line.
  bar: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  views: { flex: 1 },
  submit: { marginLeft: 'auto' },
  badge: { position: 'absolute', top: -8, right: -8 },
  result: { paddingVertical: spacing.sm, paddingHorizontal: spacing.md, borderRadius: borderRadius.md },
});
