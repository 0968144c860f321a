/*
 * Shows the chosen class as a field that opens a picker, from which a form for a new class can be
 * opened in turn. The choice itself belongs to the caller; only which sheet is open is kept here.
 * Choosing an existing class and saving a new one both end in `pick`.
 */
import { useState } from 'react';

import { OpeningField } from '@/components/ui/fields/OpeningField';
import { useTranslation } from '@/i18n';
import type { TeacherClass } from '@/lib/teacher/classes/client';
import { useClasses, useStudents } from '@/lib/teacher/classes/queries';
import { gradesOf } from '@/lib/teacher/classes/roster';

import { ClassFormSheet } from './ClassFormSheet';
import { ClassPickerSheet } from './ClassPickerSheet';

interface ClassFieldProps {
  /** `null` for none. */
  chosen: TeacherClass | null;
  onChoose: (next: TeacherClass | null) => void;
}

/** The class that a student comes into, which may also be made on the spot. */
export function ClassField({ chosen, onChoose }: ClassFieldProps) {
  const { t } = useTranslation();
  const { data: classes = [] } = useClasses();
  const { data: students = [] } = useStudents();
  // With 'create' the picker stays mounted beneath the form, so closing the form leads back to it.
  const [sheet, setSheet] = useState<'pick' | 'create' | null>(null);

  // `ClassFormSheet` calls `onClose` before `onDone`, so after a save the sheet is set to 'pick'
  // first and then to `null` here. The other way round, the picker would be left open.
  function pick(next: TeacherClass | null) {
    onChoose(next);
    setSheet(null);
  }

  return (
    <>
      <OpeningField
        title={t('teacher.class')}
        value={chosen?.display ?? t('teacher.unassigned')}
        muted={!chosen}
        isOpen={sheet !== null}
        onPress={() => setSheet('pick')}
      />
      {sheet && (
        <ClassPickerSheet
          classes={classes}
          students={students}
          current={chosen?.id ?? null}
          onPick={(id) => pick(classes.find((row) => row.id === id) ?? null)}
          onCreate={() => setSheet('create')}
          onClose={() => setSheet(null)}
        />
      )}
      {sheet === 'create' && (
        <ClassFormSheet grades={gradesOf(classes)} onDone={pick} onClose={() => setSheet('pick')} />
      )}
    </>
  );
}
