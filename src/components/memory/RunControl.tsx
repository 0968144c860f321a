import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Meter } from '@/components/ui/figures/Meter';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme, type ColorName } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import type { DocumentLayer, RunMode } from '@/lib/memory/client';
import { useMemoryRun } from '@/lib/memory/queries';
import { percentOf } from '@/lib/memory/trace';

import { TraceLog } from './TraceLog';

interface RunControlProps {
  layer: DocumentLayer;
  /** Names the document. */
  surfaceKey: string;
}

const rest = {
  idle: ['memory.run_idle', 'textSecondary'],
  failed: ['memory.run_failed', 'error'],
  cancelled: ['memory.run_cancelled', 'textSecondary'],
} as const satisfies Record<string, [string, ColorName]>;

/** Has the AI rewrite a document of the memory, and shows how it goes. */
export function RunControl({ layer, surfaceKey }: RunControlProps) {
  const { t, language } = useTranslation();
  const { colors } = useTheme();
  const { status, isRunning, events, error, wish, start, cancel, undo } = useMemoryRun(layer, surfaceKey);
  const [mode, setMode] = useState<RunMode>('update');
  const percent = percentOf(events);

  return (
    <Card>
      <ViewSwitch
        kind="radio"
        views={[
          { value: 'update', label: t('memory.mode_update'), icon: 'sparkles' },
          { value: 'audit', label: t('memory.mode_audit'), icon: 'search' },
          { value: 'dedup', label: t('memory.mode_dedup'), icon: 'gitBranch' },
        ]}
        current={mode}
        onChange={setMode}
      />
      {/* What ends or undoes a run is never where the second of two quick taps on the first button falls. */}
      <View style={styles.actions}>
        <View style={styles.action}>
          <Button
            label={t(status === 'completed' ? 'memory.run_again' : 'memory.run_update')}
            busy={isRunning}
            disabled={wish === 'undo'}
            onPress={() => void start({ mode, language })}
          />
        </View>
        <View style={styles.action}>
          {status === 'running' ? (
            <Button
              kind="quiet"
              label={t('memory.cancel')}
              busy={wish === 'cancel'}
              onPress={() => void cancel()}
            />
          ) : status === 'completed' ? (
            <Button
              kind="quiet"
              label={t('memory.undo')}
              busy={wish === 'undo'}
              onPress={() => void undo()}
            />
          ) : (
            <Text centered color={rest[status][1]}>
              {t(rest[status][0])}
            </Text>
          )}
        </View>
      </View>
      {isRunning && (
        <View style={styles.progress}>
          <Meter percent={percent} color={colors.primary} style={styles.meter} />
          <Text kind="note" color="textSecondary">
            {percent}%
          </Text>
        </View>
      )}
      {status === 'completed' && (
        <IconNote icon="checkCircle" color="successText" text={t('memory.run_completed')} />
      )}
      {error && (
        <View role="alert">
          <IconNote icon="alertTriangle" color="dangerText" text={error} />
        </View>
      )}
      <TraceLog events={events} />
    </Card>
  );
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  action: { flex: 1 },
  progress: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  meter: { flex: 1 },
});
