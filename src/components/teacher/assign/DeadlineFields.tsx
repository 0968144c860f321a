import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { DayField } from '@/components/ui/fields/DayField';
import { OpeningField } from '@/components/ui/fields/OpeningField';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { dueTimes, type Due } from '@/lib/teacher/giving/deadline';
import { useNow } from '@/lib/time';

/** By when a paper is to be handed in. */
export function DeadlineFields({ due, onChange }: { due: Due; onChange: (due: Due) => void }) {
  const { t } = useTranslation();
  const now = useNow();
  const [isOpen, setOpen] = useState(false);
  const title = t('teacher.deadline_time');

  function choose(time: string) {
    setOpen(false);
    onChange({ ...due, time });
  }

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
      <OpeningField
        title={title}
        value={due.time}
        isOpen={isOpen}
        onPress={() => setOpen(true)}
        style={styles.time}
      />
      {isOpen && (
        <BottomSheet visible title={title} onClose={() => setOpen(false)}>
          <ChoiceChips
            label={title}
            choices={dueTimes.map((time) => ({ value: time, label: time }))}
            chosen={due.time}
            onChoose={choose}
          />
        </BottomSheet>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { flexDirection: 'row', gap: spacing.md },
  day: { flex: 3 },
  time: { flex: 2 },
});
