import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { MiniBars } from '@/components/ui/figures/MiniBars';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { RailFlag } from '@/lib/teacher/reports/overview';
import type { StudentReport } from '@/lib/teacher/reports/studentReport';

import { AssignRow } from './AssignRow';
import { FlagBadge } from './FlagBadge';
import { PlanTreeRow } from './PlanTreeRow';
import { Wrongbook } from './Wrongbook';

interface ReportBlocksProps {
  report: StudentReport;
  flags?: readonly RailFlag[];
}

/** How one student learns, with a card for each side of it. */
export function ReportBlocks({ report, flags = [] }: ReportBlocksProps) {
  const { t } = useTranslation();
  return (
    <>
      {flags.length > 0 && (
        <Card title={t('teacher.attention_title')}>
          <View style={styles.flags}>
            {flags.map((flag) => (
              <FlagBadge key={flag.key} flag={flag} />
            ))}
          </View>
        </Card>
      )}
      <Block title={t('teacher.block_plans')} content={report.plans}>
        {(plans) =>
          plans.length > 0 ? (
            plans.map((plan) => <PlanTreeRow key={plan.path_id} plan={plan} />)
          ) : (
            <Note text={t('teacher.rail_no_plan')} />
          )
        }
      </Block>
      <Block title={t('teacher.block_assignments')} content={report.assignments}>
        {({ items }) =>
          items.length > 0 ? (
            items.map((item, index) => <AssignRow key={index} item={item} />)
          ) : (
            <Note text={t('teacher.assign_empty')} />
          )
        }
      </Block>
      <Block title={t('teacher.block_wrongbook')} hint={t('teacher.wb_scope')} content={report.wrongbook}>
        {(wrongbook) => <Wrongbook wrongbook={wrongbook} />}
      </Block>
      <Block title={t('teacher.block_activity')} content={report.activity}>
        {({ days, activeDays, turns, minutes }) => (
          <>
            {days.length > 0 && <MiniBars data={days} />}
            <Note
              text={t('teacher.activity_summary', {
                days: t('teacher.n_active_days', { n: activeDays ?? '--', count: activeDays ?? 0 }),
                turns: t('teacher.n_turns', { n: turns ?? '--', count: turns ?? 0 }),
                minutes: minutes ?? '--',
              })}
            />
          </>
        )}
      </Block>
    </>
  );
}

interface BlockProps<Content> {
  title: string;
  hint?: string;
  /** Null where the server could not tell. */
  content: Content | null;
  children: (content: Content) => ReactNode;
}

function Block<Content>({ title, hint, content, children }: BlockProps<Content>) {
  const { t } = useTranslation();
  return (
    <Card title={title} hint={hint}>
      {content === null ? <Note text={t('teacher.block_unavailable')} /> : children(content)}
    </Card>
  );
}

const Note = ({ text }: { text: string }) => (
  <Text kind="note" color="textSecondary">
    {text}
  </Text>
);

const styles = StyleSheet.create({
  flags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
