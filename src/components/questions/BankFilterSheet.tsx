import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { ChoiceChips } from '@/components/ui/fields/ChoiceChips';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { noFilters, type ReviewFilters } from '@/lib/questions/bank';
import type { QuestionBankMaterial } from '@/lib/questions/client';
import { questionSources, scoreTrends, sourceLabel, trendLabel } from '@/lib/questions/labels';

interface BankFilterSheetProps {
  visible: boolean;
  materials: readonly QuestionBankMaterial[];
  value: ReviewFilters;
  onChange: (value: ReviewFilters) => void;
  onClose: () => void;
}

/** Narrows the bank with every tap. */
export function BankFilterSheet({ visible, materials, value, onChange, onClose }: BankFilterSheetProps) {
  const { t } = useTranslation();
  const all = { value: '', label: t('questions.all') };

  const section = (
    name: keyof ReviewFilters,
    title: string,
    choices: readonly { value: string; label: string }[],
  ) => (
    <View>
      <Text role="heading" kind="note" strong color="textSecondary">
        {title}
      </Text>
      <ChoiceChips
        label={title}
        choices={choices}
        chosen={value[name]}
        onChoose={(chosen) => onChange({ ...value, [name]: chosen === value[name] ? '' : chosen })}
      />
    </View>
  );

  return (
    <BottomSheet
      visible={visible}
      title={t('questions.filters')}
      onClose={onClose}
      footer={
        <View style={styles.footer}>
          <Button kind="quiet" label={t('questions.clear_filters')} onPress={() => onChange(noFilters)} />
          <Button label={t('common.close')} onPress={onClose} style={styles.close} />
        </View>
      }
    >
      <View style={styles.sections}>
        {section('source', t('questions.filter_source'), [
          all,
          ...questionSources.map((source) => ({ value: source, label: sourceLabel(t, source) })),
        ])}
        {materials.length > 0 &&
          section('materialId', t('questions.filter_material'), [
            all,
            ...materials.map(({ material_id, material_title }) => ({
              value: material_id,
              label: material_title || t('common.untitled'),
            })),
          ])}
        {section(
          'scoreTrend',
          t('questions.filter_trend'),
          scoreTrends.map((trend) => ({ value: trend, label: trendLabel(t, trend) })),
        )}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sections: { gap: spacing.md },
  footer: { flexDirection: 'row', gap: spacing.md, marginTop: spacing.md },
  close: { flex: 1 },
});
