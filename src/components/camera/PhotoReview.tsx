import { Image, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Review } from '@/lib/intake';

import { CameraButton } from './CameraButton';

interface PhotoReviewProps {
  review: Review;
  allowDocEdit: boolean;
  onUndo: () => void;
  onAdjust: () => void;
  onRetake: () => void;
  onUse: () => void;
}

/** The photo that was taken or chosen, before it is used. */
export function PhotoReview({ review, allowDocEdit, onUndo, onAdjust, onRetake, onUse }: PhotoReviewProps) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const { shown, source, work } = review;
  const isSearching = work?.kind === 'finding';
  const isStraightening = work?.kind === 'straightening';
  const isUsing = work?.kind === 'using';

  return (
    <View style={[styles.fill, { marginBottom: Math.max(insets.bottom, spacing.base) }]}>
      <Image
        source={{ uri: shown.uri }}
        aria-label={t('chat.photo_preview')}
        resizeMode="contain"
        style={styles.fill}
      />
      {allowDocEdit && (
        <View style={[styles.bar, styles.wraps]}>
          {isSearching || isStraightening ? (
            <Text role="status" kind="note" color="white">
              {t('dom_comp.doc_busy')}
            </Text>
          ) : shown === source ? null : (
            <>
              <Icon name="checkCircle" size={18} color="#34C759" />
              <Text kind="note" color="white">
                {t('dom_comp.doc_straightened')}
              </Text>
              <Pressable
                role="button"
                disabled={isUsing}
                onPress={onUndo}
                style={[styles.link, isUsing && styles.disabled]}
              >
                <Text kind="note" strong style={styles.linkText}>
                  {t('dom_comp.doc_undo')}
                </Text>
              </Pressable>
            </>
          )}
          <View style={styles.end}>
            <CameraButton
              icon="square"
              label={t('dom_comp.doc_corners')}
              disabled={work !== null}
              onPress={onAdjust}
            />
          </View>
        </View>
      )}
      <View style={styles.bar}>
        <View style={styles.fill}>
          <CameraButton icon="rotateCcw" label={t('chat.retake')} disabled={isUsing} onPress={onRetake} />
        </View>
        <View style={styles.fill}>
          <CameraButton
            prominent
            icon="check"
            label={t('chat.use_photo')}
            busy={isStraightening || isUsing}
            onPress={onUse}
          />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  bar: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    marginTop: spacing.md,
    paddingHorizontal: spacing.base,
  },
  // Narrow phones have no room for all of it in one line.
  wraps: { flexWrap: 'wrap' },
  link: { minHeight: 44, justifyContent: 'center', paddingHorizontal: spacing.sm },
  disabled: { opacity: 0.5 },
  linkText: { color: '#7BA3F5' },
  end: { marginLeft: 'auto' },
});
