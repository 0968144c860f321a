import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { EmptyState } from '@/components/ui/EmptyState';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { WholeBook } from '@/lib/books/client';
import { pageToRead } from '@/lib/books/reading';
import { dayText, readTime } from '@/lib/time';

import { statusText } from './BookBadge';
import { BookFrame, type BookViewProps } from './BookFrame';
import { ChapterRow } from './ChapterRow';

/** The chapters of a book. Those that are written can be read while others are still to come. */
export function ChaptersView({ book, query }: BookViewProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const { id: bookId, status, pages, chapter_count: count = pages.length } = book;
  const day = readTime(book.created_at);
  const open = (pageId: string) =>
    router.navigate({ pathname: '/(workspace)/book/[bookId]/[pageId]', params: { bookId, pageId } });

  return (
    <BookFrame
      book={book}
      query={query}
      note={[`${count} ${t('book.chapters', { count })}`, day && dayText(day)].filter(Boolean).join(' · ')}
    >
      {['compiled', 'ready', 'completed'].includes(status) && <ReadingCard book={book} onOpen={open} />}
      {pages.map((page, index) => (
        <ChapterRow
          key={page.id}
          number={index + 1}
          title={page.title}
          note={`${page.blocks.length} ${t('book.blocks', { count: page.blocks.length })} · ${statusText(t, page.status)}`}
          icon="chevronRight"
          onPress={() => open(page.id)}
        />
      ))}
      {pages.length === 0 && <EmptyState icon="bookmarks-outline" text={t('book.no_pages')} />}
    </BookFrame>
  );
}

/** The way to where someone stopped reading. */
function ReadingCard({ book, onOpen }: { book: WholeBook; onOpen: (pageId: string) => void }) {
  const { t } = useTranslation();
  const { page, isBegun } = pageToRead(book);
  const read = book.progress.visited_page_ids.length;
  if (!page) return null;
  return (
    <Card style={styles.card}>
      <View style={styles.texts}>
        {isBegun && (
          <Text kind="note" color="textSecondary">
            {t('dom_ws.book_continue_reading')}
          </Text>
        )}
        <Text numberOfLines={2} strong>
          {isBegun ? page.title || t('common.untitled') : t('dom_ws.book_start_reading')}
        </Text>
        <Text kind="note" color="textSecondary">
          {read > 0
            ? t('dom_tabs.book_read_pages', { read, total: book.pages.length, count: book.pages.length })
            : t('dom_ws.book_not_read')}
        </Text>
      </View>
      <Button
        icon="play"
        label={t(isBegun ? 'dom_ws.btn_continue' : 'learning.start')}
        onPress={() => onOpen(page.id)}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
});
