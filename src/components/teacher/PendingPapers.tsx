import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface PendingPapersProps {
  papers: number;
  students: number;
  onPress: () => void;
}

/** Papers that students still owe, and the way to the latest one's report. */
export function PendingPapers({ papers, students, onPress }: PendingPapersProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Pressable role="button" onPress={onPress} style={[styles.card, { backgroundColor: colors.surface }]}>
      <View style={[styles.sign, { backgroundColor: colors.warningSoft }]}>
        <Icon name="clock" size={22} color={colors.warningText} />
      </View>
      <View style={styles.texts}>
        <Text strong>{t('teacher.todo_papers_owing', { n: papers })}</Text>
        <Text kind="note" color="textSecondary">
          {t('teacher.todo_sub_bare', { n: students })}
        </Text>
      </View>
      <View style={[styles.pill, { backgroundColor: colors.primary }]}>
        <Text kind="note" strong color="white">
          {t('teacher.todo_report')}
        </Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.base,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  sign: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
  texts: { flex: 1, gap: 2 },
  pill: { paddingHorizontal: spacing.md, paddingVertical: 6, borderRadius: borderRadius.full },
});
