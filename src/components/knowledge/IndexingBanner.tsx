/*
 * Shows a strip with the current indexing text of a base, with a spinner while work goes on or a
 * warning sign after a failure. The status decides both the wording and the look, and nothing is
 * drawn when there is no text for it.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ReindexProgress } from '@/lib/knowledge/client';
import { hasFailed, indexingText } from '@/lib/knowledge/status';

/** What the server does with the files of a base, while it does. */
export function IndexingBanner({ state }: { state: ReindexProgress | null | undefined }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // An empty string stands both for a missing state and for a status that `indexingText` has no
  // words for.
  const text = state ? indexingText(t, state.status, state.progress) : '';
  // `!state` is tested as well, although the text is empty then, because the type checker can't
  // conclude it from `text` and `state.status` is read next.
  if (!state || !text) return null;
  const failed = hasFailed(state.status);
  return (
    <View
      role="status"
      style={[styles.banner, { backgroundColor: failed ? colors.dangerSoft : colors.infoSoft }]}
    >
      <Text kind="note" strong color={failed ? 'dangerText' : 'infoText'} style={styles.text}>
        {text}
      </Text>
      {failed ? (
        <Icon name="alertTriangle" size={18} color={colors.dangerText} />
      ) : (
        <ActivityIndicator size="small" color={colors.infoText} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: borderRadius.md,
  },
  text: { flex: 1 },
});
