import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { CHAT_CAPABILITIES } from '@/lib/capabilities';

interface CapabilitySheetProps {
  visible: boolean;
  onClose: () => void;
  capability: string;
  onChoose: (capability: string) => void;
}

/** What the tutor shall do with the next questions. */
export function CapabilitySheet({ visible, onClose, capability, onChoose }: CapabilitySheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('chat.select_capability')}>
      {CHAT_CAPABILITIES.map(({ id, label, description, icon }) => {
        const isChosen = id === capability;
        return (
          <Pressable
            key={id}
            role="radio"
            aria-checked={isChosen}
            onPress={() => {
              onChoose(id);
              onClose();
            }}
            style={[styles.row, isChosen && { backgroundColor: colors.infoSoft }]}
          >
            <Icon name={icon} size={22} color={colors.primary} />
            <View style={styles.texts}>
              <Text strong>{t(label)}</Text>
              <Text kind="note" color="textSecondary">
                {t(description)}
              </Text>
            </View>
            {isChosen && <Icon name="check" size={20} color={colors.primary} />}
          </Pressable>
        );
      })}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: borderRadius.md,
  },
  texts: { flex: 1, gap: 2 },
});
