import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Meter } from '@/components/ui/figures/Meter';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Rows } from '@/components/ui/Rows';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { canDrillKpRow, kpBarPct, kpLevel, type KpWeakRow } from '@/lib/teacher/board/classBoard';
import type { ClassWindow } from '@/lib/teacher/board/queries';

import { WeakPointSheet } from './WeakPointSheet';

/** What a class gets wrong most, each point with the way to its questions. */
export function WeakPoints({ of, points }: { of: ClassWindow; points: readonly KpWeakRow[] }) {
  const { t } = useTranslation();
  const [open, setOpen] = useState<string | null>(null);
  return (
    <Card title={t('teacher.kb_sec_kpweak')} hint={t('teacher.kb_weak_sub', { days: of.days })}>
      {points.length > 0 ? (
        <View>
          <Rows items={points}>
            {(point, index) => (
              <WeakPoint
                key={`${point.source} ${point.label}`}
                point={point}
                isFirst={index === 0}
                onPress={canDrillKpRow(point) ? () => setOpen(point.label) : undefined}
              />
            )}
          </Rows>
        </View>
      ) : (
        <Text color="textSecondary">{t('teacher.kb_weak_empty')}</Text>
      )}
      {points.some(canDrillKpRow) && (
        <Text kind="caption" color="textSecondary">
          {t('teacher.kb_kp_drill_note')}
        </Text>
      )}
      {open !== null && <WeakPointSheet of={of} point={open} onClose={() => setOpen(null)} />}
    </Card>
  );
}

const looks = {
  err: { bar: 'error', ink: 'dangerText' },
  warn: { bar: 'warning', ink: 'warningText' },
  muted: { bar: 'success', ink: 'text' },
} as const;

interface WeakPointProps {
  point: KpWeakRow;
  /** Says what the numbers are. */
  isFirst: boolean;
  onPress?: () => void;
}

function WeakPoint({ point, isFirst, onPress }: WeakPointProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const pct = kpBarPct(point);
  const { bar, ink } = looks[kpLevel(pct)];
  const content = (
    <>
      <View style={styles.body}>
        <View style={styles.line}>
          <Text numberOfLines={1} style={styles.label}>
            {point.label}
          </Text>
          <Text kind="note" strong color={ink}>
            {isFirst ? t('teacher.kb_kp_pct_err', { pct }) : `${pct}%`}
          </Text>
        </View>
        <Meter percent={pct} color={colors[bar]} />
      </View>
      <Icon name="chevronRight" size={18} color={onPress ? colors.textMuted : 'transparent'} />
    </>
  );
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Pressable role="button" onPress={onPress} style={styles.row}>
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  body: { flex: 1, gap: spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  label: { flex: 1 },
});
