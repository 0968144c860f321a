import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { plainifyMath } from '@/lib/markup/formulas/plain';
import { cut } from '@/lib/text';

interface EntryCardProps {
  title?: string;
  text: string;
  /** Stands below the text. */
  footer?: ReactNode;
  onOpen: () => void;
  onDelete?: () => void;
}

/** The beginning of something that is remembered. A press opens the whole. */
export function EntryCard({ title, text, footer, onOpen, onDelete }: EntryCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      <Pressable role="button" onPress={onOpen} style={styles.texts}>
        {title ? (
          <Text numberOfLines={1} strong>
            {title}
          </Text>
        ) : null}
        <Text numberOfLines={3} color={title ? 'textSecondary' : 'text'}>
          {preview(text)}
        </Text>
        {footer}
      </Pressable>
      {onDelete && <IconButton icon="trash" label={t('memory.delete_title')} onPress={onDelete} />}
    </View>
  );
}

/** A card has no room for formulas and no use for the marks of Markdown. */
const preview = (text: string) => plainifyMath(cut(text, 300)).replace(/`([^`\n]+)`/g, '$1') || '—';

const styles = StyleSheet.create({
  card: { flexDirection: 'row', borderRadius: borderRadius.base, ...shadows.card },
  texts: { flex: 1, minHeight: 44, justifyContent: 'center', gap: spacing.xs, padding: spacing.md },
});
