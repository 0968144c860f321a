import { useRouter } from 'expo-router';

import { BookCard } from '@/components/book/BookCard';
import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { EmptyState } from '@/components/ui/EmptyState';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation } from '@/i18n';
import { useBooks, useDeleteBook } from '@/lib/books/queries';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';

/** The books that the AI writes for someone. A press opens one, a long one asks whether to delete it. */
export default function BooksScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const onLongPress = useGestureSafeLongPress();
  const books = useBooks();
  const { mutateAsync: deleteBook } = useDeleteBook();
  const create = () => router.navigate('/(workspace)/book/create');

  const askToDelete = (bookId: string) =>
    void dialog.confirm({
      title: t('book.delete_title'),
      message: t('book.delete_confirm'),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteBook(bookId),
      explain: (error) => errorText(t, error, t('common.delete_failed')),
    });

  return (
    <Screen
      title={t('common.books')}
      isTab
      rightAction={{ icon: 'plus', label: t('book.create_title'), onPress: create }}
    >
      <List
        query={books}
        items={books.data}
        keyOf={({ id }) => id}
        loadingText={t('book.loading')}
        empty={
          <EmptyState
            icon="bookOpen"
            text={t('book.no_books')}
            hint={t('book.create_first')}
            actionLabel={t('common.create')}
            onAction={create}
          />
        }
        renderItem={(book, index) => (
          <BookCard
            book={book}
            index={index}
            onOpen={() =>
              router.navigate({ pathname: '/(workspace)/book/[bookId]', params: { bookId: book.id } })
            }
            onRead={(pageId) =>
              router.navigate({
                pathname: '/(workspace)/book/[bookId]/[pageId]',
                params: { bookId: book.id, pageId },
              })
            }
            {...onLongPress(() => askToDelete(book.id))}
          />
        )}
      />
    </Screen>
  );
}
