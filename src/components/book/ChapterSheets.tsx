import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Chip } from '@/components/ui/fields/Chip';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';

/** What can be added to a chapter, and the names of it. */
const blockTypes = [
  ['text', 'book.bt_text'],
  ['section', 'book.bt_section'],
  ['callout', 'book.bt_callout'],
  ['code', 'book.bt_code'],
  ['quiz', 'book.bt_quiz'],
  ['flash_cards', 'book.bt_flashcards'],
  ['timeline', 'book.bt_timeline'],
  ['figure', 'book.bt_figure'],
  ['interactive', 'book.bt_interactive'],
  ['animation', 'book.bt_animation'],
  ['deep_dive', 'book.bt_deep_dive'],
  ['concept_graph', 'book.bt_concept_graph'],
] as const;

interface InsertSheetProps {
  visible: boolean;
  onClose: () => void;
  onChoose: (type: string) => void;
}

export function InsertSheet({ visible, onClose, onChoose }: InsertSheetProps) {
  const { t } = useTranslation();
  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('book.insert_block')}>
      <View style={styles.chips}>
        {blockTypes.map(([type, label]) => (
          <Chip key={type} label={t(label)} onPress={() => onChoose(type)} />
        ))}
      </View>
    </BottomSheet>
  );
}

interface DeepDiveSheetProps {
  visible: boolean;
  onClose: () => void;
  /** Held by the screen, so that it outlives a closed sheet and a failure. */
  topic: string;
  onChangeTopic: (topic: string) => void;
  isBusy: boolean;
  onCreate: () => void;
}

export function DeepDiveSheet({
  visible,
  onClose,
  topic,
  onChangeTopic,
  isBusy,
  onCreate,
}: DeepDiveSheetProps) {
  const { t } = useTranslation();
  return (
    <Modal avoidKeyboard visible={visible} onClose={onClose} title={t('book.deep_dive')}>
      <View style={styles.form}>
        <Text color="textSecondary">{t('book.deep_dive_hint')}</Text>
        <Input
          multiline
          autoFocus
          editable={!isBusy}
          aria-label={t('book.deep_dive_placeholder')}
          placeholder={t('book.deep_dive_placeholder')}
          value={topic}
          onChangeText={onChangeTopic}
        />
        <Button label={t('common.create')} disabled={!topic.trim()} busy={isBusy} onPress={onCreate} />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm, paddingBottom: spacing.md },
  form: { gap: spacing.md },
});
