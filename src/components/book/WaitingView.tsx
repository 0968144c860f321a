import { ActivityIndicator } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { BookFrame, type BookViewProps } from './BookFrame';

/** While the outline is written. That takes minutes, so nobody has to wait here. */
export function WaitingView({ book, query }: BookViewProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <BookFrame book={book} query={query}>
      <Card style={{ padding: spacing.xl }}>
        <ActivityIndicator size="large" color={colors.primary} />
        <Text strong color="primary" centered>
          {t('book.spine_generating_title')}
        </Text>
        <Text kind="note" color="textSecondary" centered>
          {t('book.spine_generating_hint')}
        </Text>
        <Button
          kind="outlined"
          icon="refresh-outline"
          label={t('book.refresh')}
          busy={query.isFetching}
          onPress={() => void query.refetch()}
        />
      </Card>
    </BookFrame>
  );
}
