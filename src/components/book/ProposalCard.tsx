import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { ChoiceField } from '@/components/ui/ChoiceField';
import { Input } from '@/components/ui/Input';
import { Text } from '@/components/ui/Text';
import { fontWeight, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { BookProposal } from '@/lib/books/client';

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
        <View style={styles.level}>
          <Text kind="note" style={styles.label}>
            {t('book.target_level')}
          </Text>
          <ChoiceField
            title={t('book.target_level')}
            choices={levels.map((value) => ({ value: value as string, label: t(`book.level_${value}`) }))}
            chosen={level || t('book.select_level')}
            onChoose={(value) => onChange({ ...proposal, target_level: value })}
          />
        </View>
        <Input
          label={t('book.estimated_chapters')}
          inputMode="numeric"
          value={String(chapters ?? '')}
          onChangeText={(text) => onChange({ ...proposal, estimated_chapters: text })}
          containerStyle={styles.chapters}
        />
      </View>
      <Explained title={t('book.scope')} text={scope} />
      <Explained title={t('book.rationale')} text={rationale} />
    </Card>
  );
}

function Explained({ title, text }: { title: string; text: string }) {
  if (!text) return null;
  return (
    <View>
      <Text kind="note" color="textSecondary">
        {title}
      </Text>
      <Text>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  label: { fontWeight: fontWeight.medium },
  level: { flex: 1, gap: spacing.sm },
  chapters: { flex: 1 },
});
