import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { borderRadius, readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

import { Overlay } from './Overlay';

interface SheetFrameProps {
  visible: boolean;
  /** The back button and a tap outside call it; the caller hides the sheet. */
  onClose: () => void;
  title?: string;
  children: ReactNode;
}

interface BottomSheetProps extends SheetFrameProps {
  /** Off where the content has a list that scrolls by itself. */
  scrollable?: boolean;
  footer?: ReactNode;
}

/** A sheet for quick choices, closed by a tap outside it. `Modal` holds what a stray tap must not lose. */
export function BottomSheet({ title, scrollable = true, footer, children, ...frame }: BottomSheetProps) {
  const { t } = useTranslation();
  return (
    <SheetFrame title={title} {...frame}>
      <View style={styles.head}>
        <Text role="heading" numberOfLines={2} size={18} strong style={styles.title}>
          {title}
        </Text>
        <IconButton
          icon="x"
          label={t('common.cancel')}
          size={22}
          color="primary"
          onPress={frame.onClose}
          style={styles.close}
        />
      </View>
      {scrollable ? (
        <ScrollView style={styles.body} keyboardShouldPersistTaps="handled">
          {children}
        </ScrollView>
      ) : (
        children
      )}
      {footer}
    </SheetFrame>
  );
}

/** The bare panel with its grabber, for sheets that lay out their own content. */
export function SheetFrame({ visible, onClose, title, children }: SheetFrameProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <Overlay visible={visible} onClose={onClose} label={title} place="bottom" closesOutside>
      <View
        style={[styles.panel, { backgroundColor: colors.surface, paddingBottom: spacing.md + insets.bottom }]}
      >
        <View style={[styles.grabber, { backgroundColor: colors.borderStrong }]} />
        {children}
      </View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  panel: {
    ...readableWidth,
    maxHeight: '82%',
    paddingTop: spacing.sm,
    paddingHorizontal: spacing.base,
    borderTopLeftRadius: borderRadius.lg,
    borderTopRightRadius: borderRadius.lg,
  },
  grabber: {
    alignSelf: 'center',
    width: 36,
    height: 4,
    marginBottom: spacing.sm,
    borderRadius: borderRadius.full,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginBottom: spacing.sm },
  title: { flex: 1 },
  close: { marginRight: -12 },
  body: { flexGrow: 0, flexShrink: 1 },
});
