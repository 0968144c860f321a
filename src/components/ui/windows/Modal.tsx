import { useEffect, type ReactNode } from 'react';
import { Keyboard, Platform, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { AboveKeyboard } from '@/components/ui/AboveKeyboard';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { borderRadius, readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { mayLeave, type LeaveQuestion } from '@/lib/dialog';
import { holdPage, takeBackButton } from '@/platform/wayOut';

import { Overlay } from './Overlay';

interface ModalProps {
  /** Held by the caller: the close mark and the back button only call `onClose`. */
  visible: boolean;
  onClose: () => void;
  /** Asked before the close mark or the back button close it, as long as something would be lost. */
  leaveQuestion?: LeaveQuestion;
  title: string;
  children: ReactNode;
  /** Stays below the content while that scrolls. */
  footer?: ReactNode;
  /** A card in the middle instead of a sheet at the bottom. */
  centered?: boolean;
  fullScreen?: boolean;
  /** A centred card never scrolls. */
  scrollable?: boolean;
  /** For sheets with text fields. Place it last in the screen's root view, which it covers. */
  avoidKeyboard?: boolean;
}

export function Modal({ avoidKeyboard = false, leaveQuestion, ...form }: ModalProps) {
  const askAndClose = () => void mayLeave(leaveQuestion).then((leaves) => leaves && form.onClose());
  const onClose = leaveQuestion ? askAndClose : form.onClose;
  const props = { ...form, onClose };
  const { visible, title, centered = false, fullScreen = false } = props;
  const holdsWords = visible && Boolean(leaveQuestion);
  useEffect(() => (holdsWords ? holdPage() : undefined), [holdsWords]);
  // Browsers make room for the keyboard themselves.
  if (avoidKeyboard && !centered && !fullScreen && Platform.OS !== 'web') {
    return visible ? <SheetAboveKeyboard {...props} /> : null;
  }
  return (
    <Overlay visible={visible} onClose={onClose} label={title} place={centered ? 'center' : 'bottom'}>
      <Panel {...props} />
    </Overlay>
  );
}

/** Drawn inside the screen, since a window of its own is not told how high the keyboard is on every phone. */
function SheetAboveKeyboard(props: ModalProps) {
  const { onClose } = props;
  useEffect(() => () => Keyboard.dismiss(), []);
  useEffect(() => takeBackButton(onClose), [onClose]);

  return (
    <AboveKeyboard style={styles.layer}>
      <Panel {...props} />
    </AboveKeyboard>
  );
}

function Panel({ onClose, title, children, footer, centered, fullScreen, scrollable = true }: ModalProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const form = centered
    ? styles.card
    : fullScreen
      ? [styles.screen, { paddingTop: Math.max(50, insets.top + spacing.lg) }]
      : styles.sheet;

  return (
    <View
      style={[
        form,
        { backgroundColor: colors.surface },
        !centered && { paddingBottom: spacing.lg + insets.bottom },
      ]}
    >
      <View style={styles.head}>
        <Text role="heading" size={18} strong style={styles.title}>
          {title}
        </Text>
        <IconButton
          icon="x"
          label={t('common.close')}
          size={22}
          color="primary"
          onPress={onClose}
          style={styles.close}
        />
      </View>
      {scrollable && !centered ? (
        <ScrollView
          style={styles.body}
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
        >
          {children}
        </ScrollView>
      ) : (
        children
      )}
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    zIndex: 1000,
    justifyContent: 'flex-end',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  sheet: {
    ...readableWidth,
    maxHeight: '80%',
    padding: spacing.lg,
    borderTopLeftRadius: borderRadius.lg,
    borderTopRightRadius: borderRadius.lg,
  },
  card: {
    width: '80%',
    maxWidth: 360,
    maxHeight: '90%',
    padding: spacing.xl,
    borderRadius: borderRadius.base,
  },
  screen: { flex: 1, ...readableWidth, padding: spacing.lg },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: spacing.base },
  title: { flex: 1 },
  // A target of 44 points that takes no more room than its glyph.
  close: { margin: -11 },
  body: { flexGrow: 0, flexShrink: 1 },
});
