/*
 * Draws picked files either as wrapped chips in a strip of limited height or as rows, and adds a
 * spinner tile while more are being read. A tap on a chip goes through `open`: an image sets the
 * `picture` state, which feeds the ImageViewer, and another file is described in a dialog. In rows
 * the press area is disabled, so removal there goes through the x button. The component never
 * changes the list itself: it calls `onRemove`, and the parent passes a new `files` back in.
 */
import { useState } from 'react';
import { ActivityIndicator, Image, ScrollView, StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { ImageViewer } from '@/components/ui/windows/ImageViewer';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { toKb, type PickedFile } from '@/lib/intake';

interface PickedFilesProps {
  files: readonly PickedFile[];
  /** More of them are on their way. */
  isReading?: boolean;
  /** Without it they stay, as while they are being uploaded. */
  onRemove?: (file: PickedFile) => void;
  /** One to a line with its size, instead of small ones side by side that open when they are tapped. */
  asRows?: boolean;
}

/** What will go out, each with a mark that takes it out again. */
export function PickedFiles({ files, isReading = false, onRemove, asRows = false }: PickedFilesProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Uri of the image shown large; undefined while none is open. Closing the viewer sets it back to
  // undefined.
  const [picture, setPicture] = useState<string>();
  // Has to stay below the hooks, as React needs the same hooks to run on each render. With no
  // files yet but `isReading` set, the spinner tile is still drawn.
  if (files.length === 0 && !isReading) return null;

  function open({ uri, name, mimeType, size }: PickedFile) {
    if (isPicture(mimeType)) return setPicture(uri);
    // An ending says more to people than the names that computers have for some documents.
    const type = /\.(\w+)$/.exec(name)?.[1]?.toUpperCase() ?? mimeType;
    // "report.pdf" is announced as PDF and "notes.tar.gz" as GZ, while "README" has no ending and
    // falls back to its MIME type. A size of 0 is left out rather than shown.
    void dialog.alert(size > 0 ? `${type} · ${toKb(size)}` : type, { title: name });
  }

  // Shared by the files and the spinner tile, so that the tile looks like one more file.
  const frame = [styles.file, { backgroundColor: colors.surfaceLight, borderColor: colors.borderStrong }];
  // Keyed by position, so the same file picked twice can't produce two equal keys. After a removal
  // the later files move up and take over the keys before them.
  const items = files.map((file, index) => (
    <View key={index} style={[frame, !asRows && styles.chip]}>
      <Pressable
        role={asRows ? undefined : 'button'}
        disabled={asRows}
        onPress={() => open(file)}
        onLongPress={onRemove && (() => onRemove(file))}
        style={[styles.name, !onRemove && styles.staying]}
      >
        {isPicture(file.mimeType) ? (
          <Image source={{ uri: file.uri }} style={styles.picture} />
        ) : (
          <Icon name="paperclip" size={16} color={colors.primary} style={styles.icon} />
        )}
        <Text numberOfLines={1} kind="note" style={styles.text}>
          {file.name}
        </Text>
        {asRows && file.size > 0 && (
          <Text kind="caption" color="textSecondary" style={styles.size}>
            {toKb(file.size)}
          </Text>
        )}
      </Pressable>
      {onRemove && (
        <IconButton
          icon="x"
          label={`${t('dom_ws.attachment_remove')}: ${file.name}`}
          size={16}
          onPress={() => onRemove(file)}
        />
      )}
    </View>
  ));
  // Is `false` when nothing is being read, which React draws as nothing.
  const coming = isReading && (
    <View role="status" aria-label={t('common.loading')} style={[frame, styles.coming]}>
      <ActivityIndicator size="small" color={colors.primary} />
    </View>
  );

  // Rows go without the ImageViewer, since nothing in them can set `picture`.
  if (asRows) {
    return (
      <View style={styles.rows}>
        {items}
        {coming}
      </View>
    );
  }
  return (
    <>
      <ScrollView
        style={styles.strip}
        contentContainerStyle={styles.chips}
        keyboardShouldPersistTaps="handled"
      >
        {items}
        {coming}
      </ScrollView>
      <ImageViewer uri={picture} onClose={() => setPicture(undefined)} />
    </>
  );
}

const isPicture = (mimeType: string) => mimeType.startsWith('image/');

/**
 * Two chips of 48% take 96% of a line, so they stand side by side as long as the gap fits into the
 * remaining 4%.
 */
const styles = StyleSheet.create({
  // Leaves room for the conversation and the keyboard, however many there are.
  strip: { flexGrow: 0, maxHeight: 150, marginTop: spacing.xs },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  rows: { gap: spacing.sm },
  file: { flexDirection: 'row', alignItems: 'center', borderWidth: 1, borderRadius: borderRadius.md },
  chip: { maxWidth: '48%' },
  coming: { minWidth: 60, minHeight: 44, justifyContent: 'center' },
  name: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.md,
  },
  staying: { paddingRight: spacing.md },
  icon: { flexShrink: 0 },
  picture: { width: 32, height: 32, marginLeft: -6, borderRadius: borderRadius.sm },
  text: { flexShrink: 1 },
  size: { flexShrink: 0, marginLeft: 'auto' },
});
