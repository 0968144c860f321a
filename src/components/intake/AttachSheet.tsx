import { useEffect, useRef } from 'react';

import { ActionSheet } from '@/components/ui/windows/ActionSheet';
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
  const opening = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(opening.current), []);

  // Phones open no picker and no camera while a sheet is still closing.
  function openLater(open: () => void) {
    opening.current = setTimeout(open, 350);
  }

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
          onPress: () => openLater(sources.onTakePhoto),
        },
        {
          key: 'gallery',
          icon: 'image',
          label: t('chat.choose_gallery'),
          onPress: () => openLater(sources.onChooseGallery),
        },
        {
          key: 'file',
          icon: 'fileText',
          label: t('chat.pick_file'),
          onPress: () => openLater(sources.onPickFile),
        },
      ]}
    />
  );
}
