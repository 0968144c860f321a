import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Input } from '@/components/ui/fields/Input';
import { SubmitRow } from '@/components/ui/fields/SubmitRow';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import { useChangeStudent } from '@/lib/teacher/classes/changes';
import type { TeacherStudent } from '@/lib/teacher/classes/client';

/** Gives a student the name by which the teacher knows them. It stays open where that fails. */
export function RenameStudent({ student, onClose }: { student: TeacherStudent; onClose: () => void }) {
  const { t } = useTranslation();
  const [name, setName] = useState(student.real_name);
  const { mutate, isPending, error } = useChangeStudent();
  const save = () =>
    mutate({ id: student.user_id, change: { real_name: name.trim() } }, { onSuccess: onClose });

  return (
    <Modal centered visible title={t('teacher.rename_student')} onClose={onClose}>
      <View style={styles.content}>
        <Text numberOfLines={1} color="textSecondary">
          {student.display_name || student.phone}
        </Text>
        <Input
          autoFocus
          placeholder={t('teacher.name_placeholder')}
          maxLength={30}
          value={name}
          onChangeText={setName}
          error={error && !isPending ? errorText(t, error) : undefined}
        />
        <SubmitRow label={t('common.save')} busy={isPending} onSubmit={save} onCancel={onClose} />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({ content: { gap: spacing.base } });
