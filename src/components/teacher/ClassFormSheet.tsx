/*
 * Edits the grade and name of a class and saves them either as a new class or as a change to
 * `renamed`. Which of the two mutations is used depends on that prop alone, and the button's busy
 * state and the error text follow the same one. On success the sheet closes first and then hands
 * the saved class to `onDone`; on failure it stays open with the typed text intact.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { errorText, RequestError } from '@/lib/http';
import { useCreateClass, useRenameClass } from '@/lib/teacher/classes/changes';
import type { TeacherClass } from '@/lib/teacher/classes/client';

interface ClassFormSheetProps {
  /** The class to rename; without it, a new one is made. */
  renamed?: TeacherClass;
  /** What a new class starts with. */
  grade?: string;
  /** The grades that there are, to choose from. */
  grades: readonly string[];
  onDone?: (saved: TeacherClass) => void;
  onClose: () => void;
}

/** Makes a class, or gives one another grade and name. */
export function ClassFormSheet({ renamed, grade = '', grades, onDone, onClose }: ClassFormSheetProps) {
  const { t } = useTranslation();
  // Read on mount only: later changes to `renamed` or `grade` don't touch what is typed. A class
  // to rename takes precedence over `grade`.
  const [fields, setFields] = useState({ grade: renamed?.grade ?? grade, name: renamed?.name ?? '' });
  const create = useCreateClass();
  const rename = useRenameClass();
  // Both hooks run on every render, as React requires, and just the result is chosen. `sent` is
  // what was last submitted, which can differ from what the fields hold by now.
  const { error, isPending, variables: sent } = renamed ? rename : create;
  // What gets saved and checked. ' 7 ' becomes '7', which also marks the matching chip as chosen,
  // and a field of spaces counts as empty and blocks saving.
  const typed = { grade: fields.grade.trim(), name: fields.name.trim() };

  function save() {
    // Keep this order: `ClassField` sets its open sheet in both callbacks, and the one from
    // `onDone` has to come last.
    const onSuccess = (saved: TeacherClass) => {
      onClose();
      onDone?.(saved);
    };
    if (renamed) rename.mutate({ id: renamed.id, ...typed }, { onSuccess });
    else create.mutate(typed, { onSuccess });
  }

  function explain(failure: Error) {
    // A failure that is no `RequestError` leaves both undefined, so it falls through to the
    // general text.
    const { status, code } = failure instanceof RequestError ? failure : {};
    // Names the class as it was sent, so the message stays right when the name is edited after the
    // refusal.
    if (status === 409 || code === 'class_exists') {
      return t('teacher.class_exists', { name: sent?.name ?? '' });
    }
    // A 403 is explained as the limit on classes only when making one; for a rename it gets the
    // general text.
    return status === 403 && !renamed ? t('teacher.class_limit_hint') : errorText(t, failure);
  }

  return (
    <BottomSheet
      visible
      title={t(renamed ? 'teacher.rename_class' : 'teacher.new_class')}
      onClose={onClose}
      footer={
        <Button
          label={t('common.save')}
          busy={isPending}
          disabled={!typed.grade || !typed.name}
          onPress={save}
          style={styles.save}
        />
      }
    >
      <View style={styles.fields}>
        <View>
          <Input
            label={t('teacher.grade')}
            placeholder={t('teacher.grade_placeholder')}
            value={fields.grade}
            onChangeText={(next) => setFields({ ...fields, grade: next })}
          />
          {grades.length > 0 && (
            <ChoiceChips
              label={t('teacher.grade')}
              choices={grades.map((value) => ({ value, label: value }))}
              chosen={typed.grade}
              onChoose={(next) => setFields({ ...fields, grade: next })}
            />
          )}
        </View>
        <Input
          label={t('teacher.class_name')}
          placeholder={t('teacher.class_name_placeholder')}
          value={fields.name}
          onChangeText={(next) => setFields({ ...fields, name: next })}
        />
        {error && !isPending && (
          <Text role="alert" kind="note" color="error">
            {explain(error)}
          </Text>
        )}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  fields: { gap: spacing.base },
  save: { marginTop: spacing.base },
});
