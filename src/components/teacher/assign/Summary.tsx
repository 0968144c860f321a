import { View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { TeacherClass } from '@/lib/teacher/classes/client';
import type { AssignItem } from '@/lib/teacher/giving/giveOut';
import { targetCount, targetLabel, type AssignTarget } from '@/lib/teacher/giving/targets';

interface SummaryProps {
  items: readonly AssignItem[];
  target: AssignTarget;
  classes: readonly TeacherClass[];
}

/** What goes to whom, and what that means for the students. */
export function Summary({ items, target, classes }: SummaryProps) {
  const { t } = useTranslation();
  const has = (kind: AssignItem['kind']) => items.some((item) => item.kind === kind);
  return (
    <Card
      title={t('teacher.confirm_title', {
        resources: items.length,
        students: targetCount(target, classes),
      })}
    >
      <Line label={t('teacher.send_to')} value={targetLabel(t, target, classes)} />
      <Line
        label={t('teacher.res_summary', { n: items.length })}
        value={items.map(({ title }) => title).join('、')}
      />
      {has('mastery') && (
        <Text kind="note" color="textSecondary">
          {`· ${t('teacher.semantic_mastery')}`}
        </Text>
      )}
      {has('exam') && (
        <Text kind="note" color="textSecondary">
          {`· ${t('teacher.semantic_exam')}`}
        </Text>
      )}
    </Card>
  );
}

const Line = ({ label, value }: { label: string; value: string }) => (
  <View>
    <Text kind="note" color="textSecondary">
      {label}
    </Text>
    <Text>{value}</Text>
  </View>
);
