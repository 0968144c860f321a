import { ActionSheet } from '@/components/ui/ActionSheet';
import { useTranslation } from '@/i18n';

interface AttachSheetProps {
  visible: boolean;
  onClose: () => void;
  onTakePhoto: () => void;
  onChooseGallery: () => void;
  onPickFile: () => void;
}

/** Where an attachment may come from. */
export function AttachSheet({ visible, onClose, ...sources }: AttachSheetProps) {
  const { t } = useTranslation();
  // Phones open no picker and no camera while a sheet is still closing.
  const afterClosing = (open: () => void) => () => void setTimeout(open, 350);

  return (
    <ActionSheet
      visible={visible}
      title={t('chat.attach_file')}
      onClose={onClose}
      actions={[
        {
          key: 'photo',
          icon: 'camera',
          label: t('chat.take_photo'),
          onPress: afterClosing(sources.onTakePhoto),
        },
        {
          key: 'gallery',
          icon: 'image',
          label: t('chat.choose_gallery'),
          onPress: afterClosing(sources.onChooseGallery),
        },
        {
          key: 'file',
          icon: 'fileText',
          label: t('chat.pick_file'),
          onPress: afterClosing(sources.onPickFile),
        },
      ]}
    />
  );
}
