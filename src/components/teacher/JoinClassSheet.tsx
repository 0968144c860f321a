/*
 * Joins a class in two steps: a typed code is looked up and the class previewed, and only then
 * does the button turn into the one that joins. Results count only while the code looked up equals
 * the code in the boxes, so editing it takes the preview away and brings the first step back.
 * Failures of either step appear in the sheet, and success closes it and is followed by an alert.
 */
import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ClassPreview } from '@/components/class-code/ClassPreview';
import { CodeBoxes } from '@/components/class-code/CodeBoxes';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { refusalText } from '@/lib/http';
import { useJoinClassByCode } from '@/lib/teacher/classes/changes';
import { previewTeacherClassByCode } from '@/lib/teacher/classes/client';

/** Shows the class behind a colleague's code, and joins the one that was shown. */
export function JoinClassSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const [code, setCode] = useState('');
  // Run as a mutation because it goes out on a press and not on every change of the code. Its
  // `variables` keep the code that was asked about.
  const lookUp = useMutation({ mutationFn: previewTeacherClassByCode });
  const join = useJoinClassByCode();

  // What is known of one code says nothing about the next.
  const isCurrent = lookUp.variables === code;
  // Decides which button the footer shows, so nothing can be joined that isn't on view. Returning
  // to the code last looked up brings its preview back without a new request.
  const found = isCurrent ? lookUp.data : undefined;
  // A failure to join goes first, since by then the lookup has succeeded.
  const error = isCurrent ? (join.error ?? lookUp.error) : null;

  async function confirm() {
    try {
      // `code` is still the one previewed, as the button exists only while `found` does, and the
      // boxes are disabled until the join settles. A failure skips the alert and leaves the sheet
      // open, where `join.error` is shown.
      const { display, linked_students } = await join.mutateAsync(code, { onSuccess: onClose });
      await dialog.alert(t('teacher.join_class_done', { cls: display, n: linked_students }), {
        title: t('teacher.join_class_done_title'),
      });
    } catch {
      // The sheet says why.
    }
  }

  return (
    <BottomSheet
      visible
      title={t('teacher.join_by_code')}
      onClose={onClose}
      footer={
        <View style={styles.footer}>
          {found ? (
            <Button
              label={t('teacher.join_class_confirm_btn')}
              busy={join.isPending}
              onPress={() => void confirm()}
            />
          ) : (
            <Button
              label={t('teacher.join_preview_btn')}
              busy={isCurrent && lookUp.isPending}
              disabled={!code}
              onPress={() => {
                // Clears a failure left from an earlier code. Otherwise, after a failed join with
                // one code, looking up the next would make `isCurrent` true again and show the old
                // error beside the new result.
                join.reset();
                lookUp.mutate(code);
              }}
            />
          )}
          <Button kind="quiet" label={t('common.cancel')} onPress={onClose} />
        </View>
      }
    >
      <View style={styles.body}>
        <Text color="textSecondary">{t('teacher.join_code_hint')}</Text>
        <CodeBoxes
          label={t('teacher.join_code_placeholder')}
          code={code}
          onChange={setCode}
          disabled={join.isPending}
        />
        {error && (
          <Text role="alert" kind="note" color="error" centered>
            {refusalText(t, error, 'teacher.err_', t('teacher.err_generic'))}
          </Text>
        )}
        {found && (
          <ClassPreview
            found={{
              display: found.grade + found.name,
              teachers: found.teachers.map(({ display_name }) => ({ label: display_name, subject: '' })),
              studentCount: found.student_count,
            }}
          />
        )}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: spacing.base, paddingHorizontal: 2, paddingBottom: spacing.xs },
  footer: { gap: spacing.sm, paddingTop: spacing.base },
});
