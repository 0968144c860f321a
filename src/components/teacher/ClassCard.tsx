/*
 * Shows one class with its student count, its join code, and buttons to reset and share that code.
 * One derived value, `code`, steers the text, its colour, the share button and the share sheet, so
 * they agree while a reset is under way. A reset goes through a confirming dialog first; the new
 * code then arrives with the `shown` prop.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { refusalText } from '@/lib/http';
import { useIsResetting, useResetCode } from '@/lib/teacher/classes/changes';
import { canResetClassCode, formatClassCode } from '@/lib/teacher/classes/classCode';
import type { TeacherClass } from '@/lib/teacher/classes/client';

import { ShareCodeSheet } from './ShareCodeSheet';

interface ClassCardProps {
  shown: TeacherClass;
  /** How many of its students are on the person's roster. */
  linked: number;
}

/** A class with the code by which students join it. */
export function ClassCard({ shown, linked }: ClassCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Says only that sharing was asked for. The sheet also needs a `code`, so it goes away while a
  // reset runs and comes back with the new code unless it was closed before.
  const [isSharing, setSharing] = useState(false);
  const { mutateAsync: resetCode } = useResetCode();
  const { id, display, student_count, teacher_count } = shown;
  // Asked by class id instead of read from the mutation above, so that the answer belongs to this
  // class.
  const isResetting = useIsResetting(id);
  // Has three cases: `null` during a reset shows '…', an empty string shows the text for a code
  // not yet issued, and anything else is formatted. The old code is hidden at once because it is
  // about to stop being the current one. Sharing is disabled in the first two cases.
  const code = isResetting ? null : shown.join_code;

  const askToReset = () =>
    void dialog.confirm({
      title: t('teacher.reset_code_btn'),
      message: t('teacher.reset_code_confirm', { cls: display }),
      confirmText: t('teacher.reset_code_confirm_btn'),
      destructive: true,
      // Returns the promise of the reset, so that the dialog can follow it and pass a failure on
      // to `explain`.
      action: () => resetCode(id),
      // Looks for a text under the `teacher.err_` prefix, with the generic one given as fallback.
      explain: (error) => refusalText(t, error, 'teacher.err_', t('teacher.err_generic')),
    });

  return (
    <Card>
      <View style={styles.row}>
        <Text numberOfLines={2} kind="heading" style={styles.grow}>
          {display}
        </Text>
        <Badge label={t('teacher.n_students', { n: student_count })} tone="busy" />
      </View>
      <View style={[styles.code, { backgroundColor: colors.surfaceLight }]}>
        <Text kind="note" color="textSecondary">
          {t('teacher.class_code_label')}
        </Text>
        {code === '' ? (
          <Text color="textSecondary">{t('teacher.code_unissued')}</Text>
        ) : (
          <Text
            size={28}
            strong
            color={code ? 'primary' : 'textMuted'}
            maxFontSizeMultiplier={1.3}
            style={styles.digits}
          >
            {code ? formatClassCode(code) : '…'}
          </Text>
        )}
      </View>
      <View style={styles.row}>
        {canResetClassCode(shown) && (
          <Button
            kind="outlined"
            icon="refresh"
            label={t('teacher.reset_code_btn')}
            busy={isResetting}
            onPress={askToReset}
            style={styles.grow}
          />
        )}
        <Button
          icon="send"
          label={t('teacher.share_code_btn')}
          disabled={!code}
          onPress={() => setSharing(true)}
          style={styles.grow}
        />
      </View>
      {teacher_count > 0 && (
        <Text kind="note" color="textSecondary">
          {t('teacher.share_roster_line', { teachers: teacher_count, joined: linked, count: teacher_count })}
          {' · '}
          {t('teacher.student_self_join_hint')}
        </Text>
      )}
      {isSharing && code && <ShareCodeSheet cls={display} code={code} onClose={() => setSharing(false)} />}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
  code: { alignItems: 'center', gap: 2, padding: spacing.md, borderRadius: borderRadius.md },
  digits: { letterSpacing: 2, fontVariant: ['tabular-nums'] },
});
