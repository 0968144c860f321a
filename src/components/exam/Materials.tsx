import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PhotoCaptureSheet } from '@/components/camera/PhotoCaptureSheet';
import { PickedFiles } from '@/components/intake/PickedFiles';
import { SourceChoices } from '@/components/sources/SourceChoices';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { EXAM_KB_REF_MAX } from '@/lib/exams/form';
import type { useIntake } from '@/lib/intake';
import { toggled, type Source } from '@/lib/sources/queries';

interface MaterialsProps {
  intake: ReturnType<typeof useIntake>;
  /** In the order in which they were chosen. */
  bases: readonly Source[];
  onBases: (bases: Source[]) => void;
}

/** What a paper is made from, beside the person's words: photos, PDFs and knowledge bases. */
export function Materials({ intake, bases, onBases }: MaterialsProps) {
  const { t } = useTranslation();
  const [open, setOpen] = useState<'camera' | 'bases' | null>(null);

  async function addPdf() {
    // The second is what some phones call a PDF.
    const added = await intake.addDocuments({ type: ['application/pdf', 'application/octet-stream'] });
    const others = added.filter(({ name, mimeType }) => !/pdf/i.test(mimeType) && !/\.pdf$/i.test(name));
    intake.remove(...others);
    if (others.length > 0) void dialog.alert(t('exam.wizard.only_pdf'));
  }

  const toggle = (base: Source) => onBases(toggled(bases, base));

  return (
    <Card title={t('exam.wizard.attachments')}>
      <PickedFiles files={intake.files} isReading={intake.isReading} onRemove={intake.remove} />
      <View style={styles.row}>
        <Button
          kind="quiet"
          icon="camera"
          label={t('exam.wizard.take_photo')}
          onPress={() => setOpen('camera')}
          labelSize={13}
          style={styles.grow}
        />
        <Button
          kind="quiet"
          icon="image"
          label={t('exam.wizard.from_gallery')}
          onPress={() => void intake.addFromGallery()}
          labelSize={13}
          style={styles.grow}
        />
        <Button
          kind="quiet"
          icon="fileText"
          label={t('exam.wizard.pick_pdf')}
          onPress={() => void addPdf()}
          labelSize={13}
          style={styles.grow}
        />
      </View>
      <Button kind="quiet" icon="library" label={t('exam.wizard.from_kb')} onPress={() => setOpen('bases')} />
      {bases.length > 0 && (
        <View>
          {bases.map((base, index) => (
            <ChoiceRow
              key={base.key}
              checked
              label={`${index + 1}. ${base.label}`}
              onPress={() => toggle(base)}
            />
          ))}
          <Text kind="note" color="textSecondary">
            {t(bases.length > 1 ? 'exam.wizard.kb_multi_note' : 'exam.wizard.kb_single_note')}
          </Text>
        </View>
      )}
      <PhotoCaptureSheet
        visible={open === 'camera'}
        title={t('exam.wizard.take_photo')}
        onClose={() => setOpen(null)}
        onPick={async (photo) => {
          setOpen(null);
          await intake.addPhoto(photo);
        }}
      />
      <BottomSheet
        visible={open === 'bases'}
        title={t('exam.wizard.kb_sheet_title')}
        onClose={() => setOpen(null)}
        footer={<Button label={t('common.done')} onPress={() => setOpen(null)} />}
      >
        <Text kind="note" color="textSecondary" style={styles.hint}>
          {t('exam.wizard.kb_sheet_hint')}
        </Text>
        <SourceChoices
          kind="unassignedKnowledge"
          chosen={bases}
          onToggle={toggle}
          none={t('learning.section_empty')}
          numbered
          most={EXAM_KB_REF_MAX}
          enabled={open === 'bases'}
        />
      </BottomSheet>
    </Card>
  );
}

const styles = StyleSheet.create({
  // As wide as their words, which need a second line of buttons where letters are large.
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  grow: { flexGrow: 1, paddingHorizontal: spacing.xs },
  hint: { marginBottom: spacing.sm },
});
