import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { NotebookRecord } from '@/lib/notebook/client';
import { previewOf } from '@/lib/notebook/preview';
import { dayText, readTime } from '@/lib/time';

const icons: Partial<Record<string, IconName>> = {
  book: 'book',
  chat: 'chatbubble',
  quiz: 'document-text',
  kb: 'albums',
  cowriter: 'pencil',
  tutorbot: 'hardware-chip',
};

export const recordIcon = (type: string): IconName => icons[type] ?? 'document-outline';

/** What was saved in a notebook, in short. */
export function RecordCard({ record, onPress }: { record: NotebookRecord; onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const preview = previewOf(record);
  const savedAt = readTime(record.created_at);
  return (
    <Pressable role="button" onPress={onPress} style={[styles.card, { backgroundColor: colors.surface }]}>
      <Text numberOfLines={1} strong>
        {record.title || t('common.untitled')}
      </Text>
      {preview ? (
        <Text numberOfLines={2} kind="note" color="textSecondary">
          {preview}
        </Text>
      ) : null}
      <View style={styles.meta}>
        <Icon name={recordIcon(record.type)} size={14} color={colors.textSecondary} />
        <Text numberOfLines={1} kind="caption" color="textSecondary" style={styles.source}>
          {record.kb_name}
        </Text>
        {savedAt && (
          <Text kind="caption" color="textSecondary">
            {dayText(savedAt)}
          </Text>
        )}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.xs, padding: spacing.base, borderRadius: borderRadius.base, ...shadows.card },
  meta: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.xs },
  source: { flex: 1 },
});
