import { StyleSheet, View } from 'react-native';

import { MathContent } from '@/components/rich/MathContent';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { fontSize, spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';

interface EntrySheetProps {
  id: string;
  title?: string;
  text: string;
  refs?: readonly string[];
  onClose: () => void;
}

/** All that is remembered in one place. */
export function EntrySheet({ id, title, text, refs = [], onClose }: EntrySheetProps) {
  const { t } = useTranslation();
  return (
    <BottomSheet visible onClose={onClose} title={title || t('memory.entry_detail')}>
      <View style={styles.content}>
        <MathContent content={text} fontSize={fontSize.base} />
        {refs.length > 0 && (
          <View style={styles.refs}>
            <Text role="heading" kind="note" strong color="textSecondary">
              {t('memory.refs_title')}
            </Text>
            {refs.map((ref, index) => (
              <IconNote key={index} icon="link" text={ref} />
            ))}
          </View>
        )}
        <Text selectable kind="caption" color="textSecondary">
          {t('memory.entry_id', { id })}
        </Text>
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.base, paddingBottom: spacing.md },
  refs: { gap: spacing.xs },
});
