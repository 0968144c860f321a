import { StyleSheet, View, type PressableProps } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Cover } from '@/components/ui/Cover';
import type { IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ListedBook } from '@/lib/books/client';
import { useResumeBook } from '@/lib/books/queries';
import { nextStep } from '@/lib/books/reading';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';

import { BookBadge, statusText } from './BookBadge';

const signs: readonly IconName[] = ['book', 'library', 'bookmark-filled', 'albums', 'reader', 'documents'];

interface BookCardProps extends Pick<PressableProps, 'onLongPress' | 'onPressOut'> {
  book: ListedBook;
  /** Its place in the list, which gives it its cover. */
  index: number;
  onOpen: () => void;
  onRead: (pageId: string) => void;
}

/** A book in the list. Where someone reads it, or where writing it has stopped, it offers to go on. */
export function BookCard({ book, index, onOpen, onRead, ...touch }: BookCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const resuming = useResumeBook();
  const { id, title, page_count, reading } = book;
  const status = book.status === 'compiled' ? 'ready' : book.status;
  const next = nextStep(book);

  const news =
    next === 'read'
      ? t('dom_tabs.book_read_pages', {
          read: reading.visited_pages,
          total: reading.total_pages,
          count: reading.total_pages,
        })
      : next === 'resume' && status !== 'error'
        ? t('dom_tabs.book_resume_interrupted')
        : undefined;

  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <Pressable role="button" onPress={onOpen} {...touch} style={styles.book}>
        <Cover index={index % 4} icon={signs[index % signs.length] ?? 'book'} />
        <View style={styles.texts}>
          <Text numberOfLines={1} strong>
            {title || t('common.untitled')}
          </Text>
          <Text numberOfLines={1} kind="note" color="textSecondary">
            {`${t('book.ch_count', { count: page_count })} · ${statusText(t, status)}`}
          </Text>
          <View style={styles.badge}>
            <BookBadge status={status} label={news} />
          </View>
        </View>
      </Pressable>
      {next && (
        <View style={[styles.next, { borderColor: colors.borderStrong }]}>
          {next === 'read' ? (
            <Button
              kind="link"
              icon="play"
              label={t('dom_tabs.book_continue')}
              onPress={() => onRead(reading.current_page_id)}
            />
          ) : (
            <Button
              kind="link"
              icon="refresh"
              label={t('dom_tabs.book_resume')}
              busy={resuming.isPending}
              onPress={() =>
                resuming.mutate(id, { onError: (error) => void dialog.alert(errorText(t, error)) })
              }
            />
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: borderRadius.base, ...shadows.card },
  book: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.md },
  texts: { flex: 1, gap: 2 },
  badge: { flexDirection: 'row', marginTop: 2 },
  next: { marginHorizontal: spacing.md, borderTopWidth: 1 },
});
