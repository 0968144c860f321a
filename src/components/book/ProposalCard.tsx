import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { ChoiceField } from '@/components/ui/fields/ChoiceField';
import { Input } from '@/components/ui/fields/Input';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { BookProposal } from '@/lib/books/client';

import { LabelledText } from './LabelledText';

interface ProposalCardProps {
  proposal: BookProposal;
  onChange: (proposal: BookProposal) => void;
}

const levels = ['introductory', 'intermediate', 'advanced', 'mixed'] as const;

/** The plan for a book, to be put right before the book is written. */
export function ProposalCard({ proposal, onChange }: ProposalCardProps) {
  const { t } = useTranslation();
  const {
    title,
    description,
    target_level: level,
    estimated_chapters: chapters,
    scope,
    rationale,
  } = proposal;

  return (
    <Card>
      <Input
        label={t('book.title_label')}
        value={title}
        onChangeText={(text) => onChange({ ...proposal, title: text })}
      />
      <Input
        multiline
        label={t('common.description')}
        value={description}
        onChangeText={(text) => onChange({ ...proposal, description: text })}
      />
      <View style={styles.row}>
        <ChoiceField<string>
          title={t('book.target_level')}
          choices={levels.map((value) => ({ value, label: t(`book.level_${value}`) }))}
          chosen={level}
          placeholder={t('book.select_level')}
          onChoose={(value) => onChange({ ...proposal, target_level: value })}
          style={styles.grow}
        />
        <Input
          label={t('book.estimated_chapters')}
          inputMode="numeric"
          value={String(chapters ?? '')}
          onChangeText={(text) => onChange({ ...proposal, estimated_chapters: text })}
          containerStyle={styles.grow}
        />
      </View>
      {scope ? <LabelledText label={t('book.scope')} text={scope} /> : null}
      {rationale ? <LabelledText label={t('book.rationale')} text={rationale} /> : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  grow: { flex: 1 },
});
