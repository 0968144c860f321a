import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { IconNote } from '@/components/ui/IconNote';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { BookProposal, WholeBook } from '@/lib/books/client';
import { useConfirmProposal } from '@/lib/books/queries';
import { dialog } from '@/lib/dialog';
import { errorText, text } from '@/lib/http';

import { BookFrame, type BookViewProps } from './BookFrame';
import { LabelledText } from './LabelledText';

/** A book that has no outline yet: what is planned, and another try where the outline could not be written. */
export function PlanView({ book, query }: BookViewProps) {
  const { t } = useTranslation();
  const confirming = useConfirmProposal();
  const { id, status, proposal } = book;
  const hasFailed = status === 'error';

  return (
    <BookFrame book={book} query={query}>
      {hasFailed && (
        <Card>
          <IconNote icon="alert-circle-outline" color="dangerText" text={t('book.spine_generation_failed')} />
          <Button
            label={t('book.retry_generation')}
            busy={confirming.isPending}
            onPress={() =>
              confirming.mutate(
                { id, proposal },
                { onError: (error) => void dialog.alert(errorText(t, error)) },
              )
            }
          />
        </Card>
      )}
      {proposal && <Plan book={book} proposal={proposal} />}
    </BookFrame>
  );
}

function Plan({ book, proposal }: { book: WholeBook; proposal: BookProposal }) {
  const { t } = useTranslation();
  const { title, description, target_level: level, estimated_chapters, scope, rationale } = proposal;
  const chapters = text(estimated_chapters);
  return (
    <Card>
      <LabelledText label={t('book.title_label')} text={title || book.title} />
      <LabelledText label={t('common.description')} text={description || book.description} />
      <View style={styles.row}>
        <LabelledText
          label={t('book.target_level')}
          text={level && t(`book.level_${level}`, level)}
          style={styles.half}
        />
        <LabelledText
          label={t('book.estimated_chapters')}
          text={chapters === '0' ? '' : chapters}
          style={styles.half}
        />
      </View>
      {scope ? <LabelledText label={t('book.scope')} text={scope} /> : null}
      {rationale ? <LabelledText label={t('book.rationale')} text={rationale} /> : null}
    </Card>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: spacing.md }, half: { flex: 1 } });
