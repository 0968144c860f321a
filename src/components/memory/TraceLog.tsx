import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { FoldingTitle } from '@/components/ui/Folding';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MemoryRunEvent } from '@/lib/memory/client';
import { groupEvents, type ModelCallItem } from '@/lib/memory/trace';
import { firstCharacters } from '@/lib/text';

const toneColors = { ok: 'successText', warn: 'dangerText', muted: 'textSecondary' } as const;

/** What the server did in a run: the latest steps, once someone asks. */
export function TraceLog({ events }: { events: readonly MemoryRunEvent[] }) {
  const { t } = useTranslation();
  const [isOpen, setOpen] = useState(false);
  const items = useMemo(() => groupEvents(events, t), [events, t]);
  if (items.length === 0) return null;

  return (
    <>
      <FoldingTitle
        title={`${t('memory.trace_log')} (${items.length})`}
        isOpen={isOpen}
        onToggle={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <View>
          {items.slice(-5).map((item) =>
            item.kind === 'llm' ? (
              <ModelCall key={item.id} call={item} />
            ) : (
              <Text key={item.id} kind="note" color={toneColors[item.tone]} style={styles.step}>
                {item.display}
              </Text>
            ),
          )}
        </View>
      )}
    </>
  );
}

function ModelCall({ call: { label, response, done } }: { call: ModelCallItem }) {
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Pressable role="button" aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.call}>
        <Text numberOfLines={1} kind="note" style={styles.label}>
          LLM: {label}
        </Text>
        <Icon name={isOpen ? 'chevronUp' : 'chevronDown'} size={16} color={colors.textMuted} />
      </Pressable>
      {isOpen && done && (
        <Text kind="note" color="textSecondary" style={styles.step}>
          {firstCharacters(response, 200)}...
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  step: { paddingVertical: spacing.xs },
  call: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { flex: 1 },
});
