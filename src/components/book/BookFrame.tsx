import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ReloadFailure, type Loading } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Icon, type IconName } from '@/components/ui/Icon';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import type { WholeBook } from '@/lib/books/client';
import type { LeaveQuestion } from '@/lib/dialog';
import { ICONS } from '@/lib/icons';

import { BookBadge } from './BookBadge';
import { LabelledText } from './LabelledText';

export interface BookViewProps {
  book: WholeBook;
  /** Where it comes from. */
  query: Loading;
}

interface BookFrameProps extends BookViewProps {
  /** Stands below the title. */
  note?: string;
  leaveQuestion?: LeaveQuestion;
  /** Stays below what scrolls. */
  footer?: ReactNode;
  children?: ReactNode;
}

/** What the screen of a book shows in every status: its cover, and what it is about behind the header's button. */
export function BookFrame({ book, query, note, children, ...screen }: BookFrameProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const [showsInfo, setShowsInfo] = useState(false);
  const { title, status, emoji } = book;

  return (
    <ScrollScreen
      title={title || t('common.books')}
      rightAction={{ icon: 'ellipsis', label: t('book.info'), onPress: () => setShowsInfo(true) }}
      onRefresh={query.refetch}
      {...screen}
    >
      <ReloadFailure query={query} />
      <View style={styles.head}>
        <View style={[styles.cover, { backgroundColor: colors.accent }]}>
          <Icon name={isIcon(emoji) ? emoji : 'book'} size={32} color="#FFF" />
        </View>
        <Text role="heading" aria-level={2} kind="title" centered>
          {title || t('common.untitled')}
        </Text>
        {note ? (
          <Text kind="note" color="textSecondary" centered>
            {note}
          </Text>
        ) : null}
        <BookBadge status={status} />
      </View>
      {children}
      <BottomSheet visible={showsInfo} title={t('book.info')} onClose={() => setShowsInfo(false)}>
        <BookInfo {...book} />
      </BottomSheet>
    </ScrollScreen>
  );
}

const isIcon = (name: string): name is IconName => Object.hasOwn(ICONS, name);

/** To be read only: the app can't change it. */
function BookInfo({ title, description, user_intent }: WholeBook) {
  const { t } = useTranslation();
  return (
    <View style={styles.info}>
      <LabelledText label={t('book.title_label')} text={title} />
      <LabelledText label={t('common.description')} text={description || user_intent} />
      <IconNote icon="information-circle-outline" text={t('book.edit_info_body')} />
    </View>
  );
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: spacing.sm, paddingVertical: spacing.sm },
  cover: {
    width: 72,
    height: 92,
    marginBottom: spacing.xs,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
    ...shadows.elevated,
  },
  info: { gap: spacing.md, paddingBottom: spacing.md },
});
