import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation, type Translate } from '@/i18n';
import { daysOfMonth, monthAfter, startOfDay } from '@/lib/time';

import { OpeningField } from './OpeningField';

interface DayFieldProps {
  title: string;
  /** The start of the day, in milliseconds. */
  chosen: number | null;
  onChoose: (day: number) => void;
  /** From `useNow`: earlier days can't be chosen. */
  now: number;
  /** What to say while nothing is chosen. */
  placeholder: string;
  style?: StyleProp<ViewStyle>;
}

/** A day to come, chosen from a calendar. */
export function DayField({ title, chosen, onChoose, now, placeholder, style }: DayFieldProps) {
  const { t } = useTranslation();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <OpeningField
        title={title}
        value={chosen === null ? placeholder : dayLabel(t, chosen, now)}
        muted={chosen === null}
        isOpen={isOpen}
        onPress={() => setOpen(true)}
        style={style}
      />
      {isOpen && (
        <BottomSheet visible title={title} onClose={() => setOpen(false)}>
          <Calendar
            chosen={chosen}
            now={now}
            onChoose={(day) => {
              setOpen(false);
              onChoose(day);
            }}
          />
        </BottomSheet>
      )}
    </>
  );
}

/** "Today", or such as "12/25 Fri". */
function dayLabel(t: Translate, day: number, now: number): string {
  if (day === startOfDay(now)) return t('teacher.due_today');
  const date = new Date(day);
  const values = { m: date.getMonth() + 1, d: date.getDate() };
  return `${t('teacher.date_md', values)} ${t(`dom_hw.weekday_${date.getDay()}`, '')}`;
}

/** From Monday on. */
const weekdays = [1, 2, 3, 4, 5, 6, 0];

function Calendar({ chosen, now, onChoose }: Pick<DayFieldProps, 'chosen' | 'now' | 'onChoose'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const today = startOfDay(now);
  const [month, setMonth] = useState(() => monthAfter(chosen ?? now, 0));
  const first = new Date(month);
  const name = t(`learning_report.months.m${first.getMonth() + 1}`, '');

  const turn = (by: 1 | -1, label: string) => (
    <IconButton
      icon={by < 0 ? 'chevronLeft' : 'chevronRight'}
      label={label}
      size={20}
      color="primary"
      disabled={by < 0 && month <= today}
      onPress={() => setMonth(monthAfter(month, by))}
    />
  );

  return (
    <>
      <View style={styles.head}>
        {turn(-1, t('common.prev_month'))}
        <Text strong centered style={styles.month}>
          {t('common.month_of_year', { month: name, year: first.getFullYear() })}
        </Text>
        {turn(1, t('common.next_month'))}
      </View>
      <View style={styles.days}>
        {weekdays.map((weekday) => (
          <Text key={weekday} kind="caption" color="textSecondary" centered style={styles.cell}>
            {t(`dom_hw.weekday_${weekday}`, '')}
          </Text>
        ))}
        {Array.from({ length: weekdays.indexOf(first.getDay()) }, (_, index) => (
          <View key={index} style={styles.cell} />
        ))}
        {daysOfMonth(month).map((day) => {
          const isChosen = day === chosen;
          const color = isChosen ? 'white' : day === today ? 'primary' : 'text';
          return (
            <Pressable
              key={day}
              role="button"
              aria-label={dayLabel(t, day, now)}
              aria-selected={isChosen}
              disabled={day < today}
              onPress={() => onChoose(day)}
              style={[styles.cell, styles.day, day < today && styles.off]}
            >
              <View style={[styles.mark, isChosen && { backgroundColor: colors.primary }]}>
                <Text strong={isChosen || day === today} color={color} maxFontSizeMultiplier={1.3}>
                  {new Date(day).getDate()}
                </Text>
              </View>
            </Pressable>
          );
        })}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center' },
  month: { flex: 1 },
  days: { flexDirection: 'row', flexWrap: 'wrap', paddingBottom: spacing.sm },
  cell: { width: `${100 / 7}%` },
  day: { height: 46, alignItems: 'center', justifyContent: 'center' },
  mark: {
    width: 38,
    height: 38,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  off: { opacity: 0.3 },
});
