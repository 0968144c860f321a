import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Badge } from '@/components/ui/figures/Badge';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { initial } from '@/lib/text';

const avatarColors = [
  ['#E8F0FE', '#3E6BC8'],
  ['#F0EBFC', '#6B46C1'],
  ['#E3F6F8', '#0B7A85'],
  ['#FFF4E5', '#B45309'],
  ['#E8F8ED', '#1B8C3A'],
  ['#FDECEC', '#B91C1C'],
];

interface FoundClass {
  /** Grade and name. */
  display: string;
  /** Names may be empty, and so may subjects. */
  teachers: { label: string; subject: string }[];
  studentCount: number;
}

/** The class that a code leads to, and who teaches it. */
export function ClassPreview({ found }: { found: FoundClass }) {
  const { t } = useTranslation();
  const { teachers, studentCount } = found;
  const nameOf = (label: string) => label || t('dom_hw.teacher_fallback');
  const names = teachers.map(({ label, subject }) =>
    subject ? t('dom_hw.teacher_with_subject', { name: nameOf(label), subject }) : nameOf(label),
  );

  return (
    <Card>
      <View style={styles.head}>
        <Text numberOfLines={1} kind="heading" style={styles.name}>
          {found.display}
        </Text>
        <Badge icon="check" label={t('dom_hw.join_valid')} tone="good" />
      </View>
      {teachers.length > 0 && (
        <View style={styles.teachers}>
          <View aria-hidden style={styles.avatars}>
            {avatarColors.slice(0, teachers.length).map(([background, color], index) => (
              <View key={index} style={[styles.avatar, { backgroundColor: background }]}>
                <Text strong maxFontSizeMultiplier={1.2} style={{ color }}>
                  {initial(nameOf(teachers[index]?.label ?? ''))}
                </Text>
              </View>
            ))}
          </View>
          <Text numberOfLines={2}>{names.join(' · ')}</Text>
        </View>
      )}
      <Text kind="note" color="textSecondary">
        {t(teachers.length === 1 ? 'dom_hw.join_count_alone' : 'dom_hw.join_count_line', {
          students: studentCount,
          count: studentCount,
          teachers: teachers.length,
        })}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  name: { flex: 1 },
  teachers: { gap: spacing.sm },
  avatars: { flexDirection: 'row', gap: spacing.sm },
  avatar: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
});
