import { useIsFocused, useRouter } from 'expo-router';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Chip } from '@/components/ui/fields/Chip';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { TeacherClass, TeacherStudent } from '@/lib/teacher/classes/client';
import { validateTargetSubmit } from '@/lib/teacher/giving/assignments';
import { confirmLabel, withTicks, type AssignTarget } from '@/lib/teacher/giving/targets';

import { StudentPicker } from './StudentPicker';

interface TargetSheetProps {
  classes: readonly TeacherClass[];
  students: readonly TeacherStudent[];
  /** What to begin with. */
  initial: AssignTarget;
  onClose: () => void;
  onConfirm: (target: AssignTarget) => void;
}

/** Whole classes or single students. */
export function TargetSheet({ classes, students, initial, onClose, onConfirm }: TargetSheetProps) {
  const { t } = useTranslation();
  const router = useRouter();
  // While a class is made on another screen, the sheet is only hidden and keeps what was chosen.
  const isInFront = useIsFocused();
  const [mode, setMode] = useState<'class' | 'student'>(
    initial.studentIds.length && !initial.classIds.length ? 'student' : 'class',
  );
  const [classIds, setClassIds] = useState(initial.classIds);
  const [picked, setPicked] = useState<ReadonlySet<string>>(() => new Set(initial.studentIds));
  const [error, setError] = useState<ReturnType<typeof validateTargetSubmit>>(null);
  const target = { classIds, studentIds: [...picked] };

  function toggleClass(id: number) {
    setError(null);
    setClassIds(classIds.includes(id) ? classIds.filter((other) => other !== id) : [...classIds, id]);
  }

  function tick(ids: readonly string[], isTicked: boolean) {
    setError(null);
    setPicked((now) => withTicks(now, ids, isTicked));
  }

  function confirm() {
    const problem = validateTargetSubmit(target);
    setError(problem);
    if (!problem) onConfirm(target);
  }

  return (
    <BottomSheet
      visible={isInFront}
      scrollable={false}
      title={t('teacher.send_to')}
      onClose={onClose}
      footer={
        <View style={styles.footer}>
          <Text kind="note" color="textSecondary">
            {t('teacher.layer_split_note')}
          </Text>
          {error && (
            <Text role="alert" kind="note" color="error">
              {t(error === 'both_targets' ? 'teacher.target_conflict' : 'teacher.target_none')}
            </Text>
          )}
          <Button label={confirmLabel(t, target, classes)} onPress={confirm} />
        </View>
      }
    >
      <ViewSwitch
        views={[
          { value: 'class', label: t('teacher.mode_by_class'), icon: 'school' },
          { value: 'student', label: t('teacher.mode_pick_students'), icon: 'users' },
        ]}
        current={mode}
        onChange={(next) => {
          setMode(next);
          setError(null);
        }}
      />
      {mode === 'student' ? (
        <StudentPicker classes={classes} students={students} picked={picked} onTick={tick} />
      ) : (
        <ScrollView style={styles.classes}>
          {classes.length === 0 && <ListNotice text={t('teacher.no_classes')} />}
          <View role="group" aria-label={t('teacher.mode_by_class')} style={styles.chips}>
            {classes.map(({ id, display, student_count: n }) => (
              <Chip
                key={id}
                multiple
                selected={classIds.includes(id)}
                icon={classIds.includes(id) ? 'check' : undefined}
                label={`${display} · ${t('teacher.n_students', { n })}`}
                onPress={() => toggleClass(id)}
              />
            ))}
          </View>
          <Button
            kind="link"
            label={t('teacher.add_class')}
            onPress={() => router.navigate('/(modal)/teacher/students')}
          />
        </ScrollView>
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  classes: { flexGrow: 0, flexShrink: 1, minHeight: 120, maxHeight: 300, marginTop: spacing.md },
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
  footer: { gap: spacing.md, marginTop: spacing.md },
});
