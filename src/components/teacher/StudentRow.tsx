import { StyleSheet, View } from 'react-native';

import { Badge } from '@/components/ui/figures/Badge';
import { IconButton } from '@/components/ui/IconButton';
import { ListCard } from '@/components/ui/ListCard';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { maskPhone } from '@/lib/phone';
import { studentName, type TeacherStudent } from '@/lib/teacher/classes/client';
import { initial } from '@/lib/text';
import { formatRelative } from '@/lib/time';

interface StudentRowProps {
  student: TeacherStudent;
  /** Empty for none. */
  className: string;
  now: number;
  /** While the student is given another class. */
  busy: boolean;
  onMenu: (student: TeacherStudent) => void;
}

/** When a student learned last, and whether papers are missing. */
export function StudentRow({ student, className, now, busy, onMenu }: StudentRowProps) {
  const { t } = useTranslation();
  const { phone, never_login, last_login_at, pending_exam_count: pending } = student;
  const name = studentName(student);
  const lastSeen = formatRelative(t, last_login_at, now);

  return (
    <ListCard
      avatar={initial(student.display_name || phone)}
      title={name}
      subtitle={[maskPhone(phone), className || t('teacher.unassigned')].filter(Boolean).join(' · ')}
      dimmed={busy}
      right={
        <IconButton
          icon="ellipsis"
          label={`${t('common.more')}: ${name}`}
          onPress={() => onMenu(student)}
          style={styles.menu}
        />
      }
    >
      <View style={styles.state}>
        <Badge
          label={pending > 0 ? t('teacher.pending_exams_n', { n: pending }) : t('teacher.exams_none_pending')}
          tone={pending > 0 ? 'bad' : 'good'}
        />
        <Text numberOfLines={1} kind="caption" color="textSecondary" style={styles.lastSeen}>
          {never_login ? t('teacher.never_login') : lastSeen && t('teacher.active_rel', { rel: lastSeen })}
        </Text>
      </View>
    </ListCard>
  );
}

const styles = StyleSheet.create({
  // A target of 44 points that takes less room than it has.
  menu: { margin: -6 },
  state: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: spacing.sm,
    rowGap: 2,
    marginTop: spacing.xs,
  },
  lastSeen: { flexShrink: 1 },
});
