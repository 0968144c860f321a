import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useKeptPlace } from '@/components/frame/useKeptPlace';
import { Chip } from '@/components/ui/fields/Chip';
import { Icon } from '@/components/ui/Icon';
import { ListCard } from '@/components/ui/ListCard';
import { Rows } from '@/components/ui/Rows';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { DEFAULT_SCOPE, scopeKinds, type QuestionBankScope, type ReviewFilters } from '@/lib/questions/bank';
import type { QuestionBankStats, QuestionCategory } from '@/lib/questions/client';
import { usePracticeSummary } from '@/lib/questions/queries';

interface BankFiltersProps {
  scope: QuestionBankScope;
  onScope: (scope: QuestionBankScope) => void;
  /** None where they would count other questions than those shown. */
  stats: QuestionBankStats | undefined;
  categories: readonly QuestionCategory[];
  filters: ReviewFilters;
  onOpenFilters: () => void;
  /** Shows the whole bank again, where only a learning path's part is shown. */
  onLeavePath?: () => void;
}

/** What stands above the questions: what is due, and which of them are shown. */
export function BankFilters(props: BankFiltersProps) {
  const { scope, onScope, stats, categories, filters, onOpenFilters, onLeavePath } = props;
  const { t } = useTranslation();
  const router = useRouter();
  const active = Object.values(filters).filter(Boolean).length;
  return (
    <View style={styles.rows}>
      <DueBanner />
      <Row label={t('questions.title')}>
        {scopeKinds.map((kind) => (
          <Chip
            key={kind}
            label={withCount(t(`questions.${kind}`), stats?.[kind === 'all' ? 'total' : kind])}
            selected={scope.kind === kind}
            onPress={() => onScope({ kind })}
          />
        ))}
      </Row>
      <Row label={t('questions.manage_sets')}>
        <Chip
          icon="layers"
          label={withCount(t('questions.filters'), active || undefined)}
          onPress={onOpenFilters}
        />
        {onLeavePath && <Chip icon="x" label={t('questions.mastery_scope')} onPress={onLeavePath} />}
        <Rows items={categories}>
          {({ id, name, entry_count }) => {
            const isShown = scope.kind === 'category' && scope.categoryId === id;
            return (
              <Chip
                key={id}
                icon="folder"
                label={withCount(name, entry_count)}
                selected={isShown}
                onPress={() => onScope(isShown ? DEFAULT_SCOPE : { kind: 'category', categoryId: id })}
              />
            );
          }}
        </Rows>
        <Chip
          icon="settings"
          label={t('questions.manage_sets')}
          onPress={() => router.navigate('/questions/manage-categories')}
        />
      </Row>
    </View>
  );
}

const withCount = (label: string, count: number | undefined) =>
  count === undefined ? label : `${label} ${count}`;

/** Leads to the day's review while something is due. */
function DueBanner() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const { data, error } = usePracticeSummary();
  return useKeptPlace('lumitrove.due_questions', { count: data?.due, error }, (n) => (
    <ListCard
      leading={<Icon name="target" color={colors.primary} />}
      title={t('practice.entry', { n })}
      right={<Icon name="chevronRight" size={18} color={colors.textMuted} />}
      onPress={() => router.navigate('/questions/practice')}
    />
  ));
}

/** More chips than fit are reached by moving them sideways. */
function Row({ label, children }: { label: string; children: ReactNode }) {
  return (
    <View style={styles.row}>
      <ScrollView
        horizontal
        aria-label={label}
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.chips}
      >
        {children}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: spacing.xs },
  // Reaches to the screen's edges, where the chips disappear.
  row: { marginHorizontal: -spacing.base },
  chips: { gap: spacing.sm, paddingHorizontal: spacing.base },
});
