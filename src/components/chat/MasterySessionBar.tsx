import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import type { MasterySessionMode } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { useAskHint, useSetMasteryMode } from '@/lib/learning/queries';

interface MasterySessionBarProps {
  pathId: string;
  /** `null` before the first question: the mode then goes out with it. */
  sessionId: string | null;
  mode: MasterySessionMode;
  onModeChange: (mode: MasterySessionMode) => void;
}

const modes = [
  { mode: 'outline', label: 'learning.mode_outline', icon: 'fileEdit', note: 'chat.mastery_note_outline' },
  { mode: 'study', label: 'learning.mode_study', icon: 'bookOpen', note: null },
  { mode: 'review', label: 'learning.mode_review', icon: 'refresh', note: 'chat.mastery_note_review' },
] as const;

/** What the tutor of a learning path does in this conversation, and what it suggests to ask. */
export function MasterySessionBar({ pathId, sessionId, mode, onModeChange }: MasterySessionBarProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [showsDetails, setShowsDetails] = useState(false);
  const { data: hint, isPending } = useAskHint(pathId, sessionId);
  const change = useSetMasteryMode(pathId);

  const note = modes.find((entry) => entry.mode === mode)?.note;
  const details = [note && t(note), hint].filter(Boolean).join('\n');

  function choose(next: MasterySessionMode) {
    if (next === mode || change.isPending) return;
    if (sessionId === null) return onModeChange(next);
    change.mutate(
      { sessionId, mode: next },
      {
        onSuccess: () => onModeChange(next),
        onError: (error) => void dialog.alert(errorText(t, error, t('learning.mode_switch_failed'))),
      },
    );
  }

  return (
    <View style={[styles.bar, { backgroundColor: colors.surface, borderBottomColor: colors.border }]}>
      <View style={styles.line}>
        <ViewSwitch
          kind="radio"
          views={modes.map(({ mode: value, label, icon }) => ({ value, label: t(label), icon }))}
          current={mode}
          disabled={change.isPending}
          onChange={choose}
          style={styles.modes}
        />
        {details === '' ? (
          isPending && <View style={styles.info} />
        ) : (
          <IconButton
            icon="information-circle-outline"
            label={t('learning.mastery_bar_details')}
            size={20}
            color="primary"
            aria-expanded={showsDetails}
            onPress={() => setShowsDetails(!showsDetails)}
          />
        )}
      </View>
      {showsDetails && details !== '' && (
        <Text kind="note" color="textSecondary" style={styles.details}>
          {details}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { paddingHorizontal: spacing.md, paddingVertical: spacing.xs, borderBottomWidth: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  modes: { flex: 1 },
  info: { width: 44, height: 44 },
  details: { paddingVertical: spacing.sm },
});
