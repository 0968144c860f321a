import { useMutation } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { getPendingWords, type PendingWord } from '@/lib/english/readGateClient';
import { errorText } from '@/lib/http';

interface PendingWordsProps {
  count: number;
  onFound: (words: PendingWord[]) => void;
}

/** Leads to the words that were skipped when they had to be read aloud. */
export function PendingWords({ count, onFound }: PendingWordsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const search = useMutation({
    mutationFn: getPendingWords,
    onSuccess: onFound,
    onError: (error) => void dialog.alert(errorText(t, error)),
  });
  return (
    <Pressable
      role="button"
      aria-busy={search.isPending}
      disabled={search.isPending}
      onPress={() => search.mutate()}
      style={[styles.chip, { backgroundColor: colors.warningSoft }]}
    >
      {search.isPending ? (
        <ActivityIndicator size="small" color={colors.warningText} />
      ) : (
        <Icon name="volume" color={colors.warningText} />
      )}
      <Text kind="note" strong color="warningText" style={styles.text}>
        {t('english.read.pending_cta', { n: count })}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: borderRadius.md,
  },
  text: { flexShrink: 1 },
});
