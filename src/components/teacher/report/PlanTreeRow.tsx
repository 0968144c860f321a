import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ReportPlan, ReportPoint } from '@/lib/teacher/reports/studentReport';

/** How far a student is with a study plan. It opens down to the knowledge points. */
export function PlanTreeRow({ plan }: { plan: ReportPlan }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  const { title, fromTeacher, pct, done, total, modules } = plan;
  const canOpen = modules.some(({ kps }) => kps.length > 0);

  const head = (
    <>
      <View style={styles.sign}>
        {canOpen && (
          <Icon name={isOpen ? 'chevronDown' : 'chevronRight'} size={16} color={colors.textSecondary} />
        )}
      </View>
      <Text numberOfLines={1} strong style={styles.shrinks}>
        {title}
      </Text>
      {fromTeacher && <Badge label={t('teacher.from_teacher')} tone="busy" />}
      <Text strong color="primary" style={styles.end}>
        {pct}%
      </Text>
    </>
  );
  return (
    <View style={styles.plan}>
      {canOpen ? (
        <Pressable
          role="button"
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={[styles.line, styles.pressable]}
        >
          {head}
        </Pressable>
      ) : (
        <View style={styles.line}>{head}</View>
      )}
      <Meter percent={pct} color={colors.primary} />
      <Text kind="caption" color="textSecondary">
        {t('teacher.plan_progress', { done, total, count: total })}
      </Text>
      {isOpen &&
        modules.map((module, index) => (
          <View key={index} style={[styles.module, { borderLeftColor: colors.borderStrong }]}>
            <Text kind="note" strong>
              {module.name || '—'}（{module.done}/{module.total}）
            </Text>
            {module.kps.map((point, at) => (
              <KpRow key={at} point={point} />
            ))}
          </View>
        ))}
    </View>
  );
}

function KpRow({ point: { name, mastered, pct } }: { point: ReportPoint }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isUntested = !mastered && pct <= 0;
  return (
    <View style={styles.line}>
      <Icon
        name={mastered ? 'check' : isUntested ? 'circleDot' : 'ellipsis'}
        size={14}
        color={mastered ? colors.successText : colors.textSecondary}
      />
      <Text numberOfLines={1} kind="note" color={mastered ? 'successText' : 'text'} style={styles.name}>
        {name}
      </Text>
      <Meter percent={pct} color={mastered ? colors.success : colors.warning} style={styles.meter} />
      <Text kind="caption" color={mastered || isUntested ? 'textSecondary' : 'text'} style={styles.value}>
        {isUntested ? t('teacher.kp_untested') : `${pct}%`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  plan: { gap: spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  // What lies around it is part of what can be pressed.
  pressable: { minHeight: 44, marginVertical: -8, paddingVertical: 8 },
  // Has its place in every row, so that the titles stand in line.
  sign: { flexShrink: 0, width: 16 },
  shrinks: { flexShrink: 1 },
  end: { flexShrink: 0, marginLeft: 'auto' },
  module: { gap: spacing.xs, marginTop: spacing.sm, paddingLeft: spacing.md, borderLeftWidth: 2 },
  name: { flex: 1 },
  meter: { width: 64 },
  value: { minWidth: 48, textAlign: 'right' },
});
