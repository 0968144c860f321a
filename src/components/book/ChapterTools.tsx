import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ChapterChange } from '@/lib/books/changes';

interface ChapterToolsProps {
  /** They have their place while the chapter loads. */
  isLoaded: boolean;
  /** Whether the book is being changed, here or on another of its screens. */
  isBusy: boolean;
  /** What is being done to this chapter. */
  running?: ChapterChange['kind'];
  onCompile: () => void;
  onDeepDive: () => void;
  onInsert: () => void;
}

const look = { kind: 'link', labelSize: 13 } as const;

/** What can be done with a chapter as a whole. */
export function ChapterTools({
  isLoaded,
  isBusy,
  running,
  onCompile,
  onDeepDive,
  onInsert,
}: ChapterToolsProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.bar, { backgroundColor: colors.surface, borderColor: colors.borderStrong }]}>
      <Button
        {...look}
        icon="refresh"
        label={t('book.compile_page')}
        busy={running === 'compile'}
        disabled={isBusy || !isLoaded}
        onPress={onCompile}
      />
      <Button {...look} icon="plus" label={t('book.deep_dive')} disabled={!isLoaded} onPress={onDeepDive} />
      <Button
        {...look}
        icon="plus"
        label={t('book.insert_block')}
        busy={running === 'insert'}
        disabled={isBusy || !isLoaded}
        onPress={onInsert}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-evenly',
    paddingHorizontal: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
});
