import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Commentary } from '@/components/learning-report/Commentary';
import { DailyMinutes, Overview, Plans, Practice, WeakPoints } from '@/components/learning-report/Figures';
import { Highlights } from '@/components/learning-report/Highlights';
import { EmptyState } from '@/components/ui/EmptyState';
import { ChoiceField } from '@/components/ui/fields/ChoiceField';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { MonthlyLearningReport } from '@/lib/learning-report/client';
import { useGenerateCommentary, useMonthlyReport } from '@/lib/learning-report/queries';

/** There are reports since then. */
const firstYear = 2026;
const months = Array.from({ length: 12 }, (_, index) => index + 1);

/** What a student did in a month, and what the AI says to it. */
export default function LearningReportScreen() {
  const { t, language } = useTranslation();
  const [today] = useState(() => new Date());
  const [year, setYear] = useState(today.getFullYear());
  const [month, setMonth] = useState(today.getMonth() + 1);
  const chosen = { year, month, lang: language };
  const report = useMonthlyReport(chosen);
  const commentary = useGenerateCommentary(chosen);
  const years = Array.from(
    { length: Math.max(1, today.getFullYear() - firstYear + 1) },
    (_, i) => firstYear + i,
  );

  return (
    <ScrollScreen title={t('learning_report.title')}>
      <View style={styles.choices}>
        <ChoiceField
          title={t('learning_report.year_label')}
          choices={years.map((value) => ({ value, label: String(value) }))}
          chosen={year}
          onChoose={setYear}
          style={styles.choice}
        />
        <ChoiceField
          title={t('learning_report.month_label')}
          choices={months.map((value) => ({ value, label: t(`learning_report.months.m${value}`, '') }))}
          chosen={month}
          onChoose={setMonth}
          style={styles.choice}
        />
      </View>
      <Loaded query={report} failure={t('learning_report.load_failed')}>
        {(data) =>
          isEmpty(data) ? (
            <EmptyState icon="barChart" text={t('learning_report.empty_month')} />
          ) : (
            <>
              <Overview summary={data.summary} />
              <DailyMinutes days={data.days} />
              <Practice summary={data.summary} />
              <Highlights insights={data.insights} />
              <Plans plans={data.plans} />
              <WeakPoints weak={data.weak} />
              <Commentary
                commentary={data.commentary}
                busy={commentary.isPending}
                error={commentary.error}
                onGenerate={commentary.generate}
              />
            </>
          )
        }
      </Loaded>
    </ScrollScreen>
  );
}

const isEmpty = ({ summary }: MonthlyLearningReport) =>
  !summary.total_turns && !summary.questions && !summary.attempts;

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', gap: spacing.md },
  choice: { flex: 1 },
});
