/*
 * Offers two ways to gather files, a document picker and a camera sheet, and lists the result in
 * rows. Both ways feed the same `intake`, which the parent owns, so the parent sees the files
 * without any callback from here. The one state kept here is whether the camera is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PhotoCaptureSheet } from '@/components/camera/PhotoCaptureSheet';
import { PickedFiles } from '@/components/intake/PickedFiles';
import { Button } from '@/components/ui/Button';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { useIntake } from '@/lib/intake';

interface FilesToUploadProps {
  /**
   * Has to be the same object that the parent uploads from; a second `useIntake` would hold a list
   * of its own.
   */
  intake: ReturnType<typeof useIntake>;
  /** While they are being uploaded, nothing can be added or taken out. */
  disabled: boolean;
}

/** Documents and photographed pages, gathered before they go up. */
export function FilesToUpload({ intake, disabled }: FilesToUploadProps) {
  const { t } = useTranslation();
  const [inCamera, setInCamera] = useState(false);

  return (
    <>
      <View style={styles.ways}>
        <Button
          kind="outlined"
          icon="plus"
          label={t('knowledge.pick_files')}
          disabled={disabled}
          onPress={() => void intake.addDocuments()}
          style={styles.way}
        />
        <Button
          kind="outlined"
          icon="camera"
          label={t('dom_kbmarket.photo_capture')}
          disabled={disabled}
          onPress={() => setInCamera(true)}
          style={styles.way}
        />
      </View>
      <PickedFiles
        asRows
        files={intake.files}
        isReading={intake.isReading}
        onRemove={disabled ? undefined : intake.remove}
      />
      <PhotoCaptureSheet
        visible={inCamera}
        title={t('dom_kbmarket.photo_title')}
        onClose={() => setInCamera(false)}
        onPick={async (photo) => {
          // Closes the camera before the photo is taken in. The wait then shows as the spinner in
          // the list, and a failing `addPhoto` can't leave the camera open.
          setInCamera(false);
          await intake.addPhoto(photo);
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  ways: { flexDirection: 'row', gap: spacing.md },
  way: { flex: 1 },
});
