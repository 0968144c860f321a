import { StyleSheet, View } from 'react-native';

import { ChoiceField } from '@/components/ui/fields/ChoiceField';
import { DayField } from '@/components/ui/fields/DayField';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dueTimes, type Due } from '@/lib/teacher/deadline';
import { useNow } from '@/lib/time';

/** By when a paper is to be handed in. */
export function DeadlineFields({ due, onChange }: { due: Due; onChange: (due: Due) => void }) {
  const { t } = useTranslation();
  const now = useNow();
  return (
    <View style={styles.fields}>
      <DayField
        title={t('teacher.deadline_day')}
        placeholder={t('teacher.deadline_day_none')}
        chosen={due.day}
        onChoose={(day) => onChange({ ...due, day })}
        now={now}
        style={styles.day}
      />
      <ChoiceField
        title={t('teacher.deadline_time')}
        choices={dueTimes.map((time) => ({ value: time, label: time }))}
        chosen={due.time}
        onChoose={(time) => onChange({ ...due, time })}
        style={styles.time}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { flexDirection: 'row', gap: spacing.md },
  day: { flex: 3 },
  time: { flex: 2 },
});
