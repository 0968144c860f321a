/*
 * Fills its screen with a dimmed backdrop and a card that slides in, holding the risk and privacy
 * notices, links to the two documents and the buttons to decline or accept. The choice goes
 * straight to the parent through `onDecline` or `onAccept`. Nothing here hides the card
 * afterwards, so the parent has to stop rendering it once the choice is made. If accepting fails,
 * the error is shown and the card stays for another try.
 */
import { useEffect, useState } from 'react';
import { Animated, Platform, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '@/components/ui/Button';
import { TapShield } from '@/components/ui/TapShield';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';

interface ConsentDialogProps {
  /**
   * Must return a promise, since `accept` chains a `catch` to it. Reject to have the reason shown
   * to the user.
   */
  onAccept: () => Promise<void>;
  onDecline: () => void;
}

/**
 * The notices before the first use. A view of its screen, not a window above it, so that the documents that it
 * links to open over it. Only its two buttons lead on.
 */
export function ConsentDialog({ onAccept, onDecline }: ConsentDialogProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // Pads the backdrop, not the coloured view around it, so the card keeps clear of notches and
  // system bars while the colour still reaches the edges.
  const insets = useSafeAreaInsets();
  const rise = useRise();

  // Turns a rejection into an alert, so this promise then resolves and the button can drop it with
  // `void` without leaving an unhandled rejection.
  async function accept() {
    await onAccept().catch((error) => dialog.alert(errorText(t, error)));
  }

  return (
    <View style={{ flex: 1, backgroundColor: colors.primary }}>
      <View style={[styles.backdrop, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <Animated.View
          role="dialog"
          aria-modal
          aria-label={t('dom_comp.consent_welcome_title')}
          style={[styles.card, { backgroundColor: colors.surface }, rise]}
        >
          <Text role="heading" kind="title" centered>
            {t('dom_comp.consent_welcome_title')}
          </Text>
          <Text kind="note" color="textSecondary" centered style={styles.subtitle}>
            {t('dom_comp.consent_welcome_subtitle')}
          </Text>

          <ScrollView style={styles.notices} contentContainerStyle={styles.noticesContent}>
            <Notice
              title={t('dom_comp.consent_risk_title')}
              frame={colors.warning}
              lines={[
                t('dom_comp.consent_risk_1'),
                t('dom_comp.consent_risk_2'),
                t('dom_comp.consent_risk_3'),
                t('dom_comp.consent_risk_4'),
              ]}
            />
            <Notice
              title={t('dom_comp.consent_privacy_title')}
              frame={colors.borderStrong}
              lines={[
                t('dom_comp.consent_privacy_1'),
                t('dom_comp.consent_privacy_2'),
                t('dom_comp.consent_privacy_3'),
              ]}
            />
            <Text kind="note" color="textSecondary">
              {t('dom_comp.consent_read_prefix')}
              <TextLink href="/(modal)/legal?type=terms">{t('dom_comp.consent_terms_link')}</TextLink>
              {t('dom_comp.consent_and_link')}
              <TextLink href="/(modal)/legal?type=privacy">{t('dom_comp.consent_privacy_link')}</TextLink>
            </Text>
          </ScrollView>

          <View style={styles.buttons}>
            <Button
              kind="outlined"
              label={t('dom_comp.consent_decline_btn')}
              onPress={onDecline}
              style={styles.button}
            />
            <Button
              label={t('dom_comp.consent_accept_btn')}
              onPress={() => void accept()}
              style={styles.button}
            />
          </View>
        </Animated.View>
      </View>
      <TapShield />
    </View>
  );
}

/**
 * Each line's text is also its key, so two equal lines within one notice would clash. `frame` is a
 * colour value for the border, not the name of a colour.
 */
function Notice({ title, lines, frame }: { title: string; lines: string[]; frame: string }) {
  return (
    <View style={[styles.notice, { borderColor: frame }]}>
      <Text strong style={styles.noticeTitle}>
        {title}
      </Text>
      {lines.map((line) => (
        <Text key={line} kind="note" color="textSecondary">
          · {line}
        </Text>
      ))}
    </View>
  );
}

/** Slides the card in from below. */
function useRise() {
  // The initializer makes one value for the life of the component. A new one on each render would
  // throw the card back to its starting place.
  const [progress] = useState(() => new Animated.Value(0));
  // `progress` never changes, so later renders don't play the slide again.
  useEffect(() => {
    // Native platforms can run a transform on the native driver, apart from the JavaScript thread.
    // The web has no such driver, so it is turned off there.
    Animated.timing(progress, { toValue: 1, duration: 250, useNativeDriver: Platform.OS !== 'web' }).start();
  }, [progress]);
  // Maps progress to a distance below the resting place: 0 gives 400, 0.5 gives 200 and 1 gives 0.
  return { transform: [{ translateY: progress.interpolate({ inputRange: [0, 1], outputRange: [400, 0] }) }] };
}

/**
 * The card grows with its content up to 85% of the height, so 510 of 600. `notices` is the part
 * that gives way: it takes at most 420 and shrinks further when the card is full, so that the
 * texts scroll and the buttons below them stay in view.
 */
const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    justifyContent: 'center',
    // The shield stays where it is when a browser scrolls to a button that is still below the screen.
    overflow: 'hidden',
    paddingHorizontal: spacing.lg,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  card: {
    width: '100%',
    maxWidth: 480,
    maxHeight: '85%',
    alignSelf: 'center',
    paddingVertical: spacing.lg,
    paddingHorizontal: spacing.base,
    borderRadius: borderRadius.lg,
    ...shadows.elevated,
  },
  subtitle: { marginTop: spacing.sm },
  notices: { flexGrow: 0, flexShrink: 1, maxHeight: 420, marginVertical: spacing.base },
  noticesContent: { gap: spacing.md },
  notice: { gap: spacing.xs, padding: spacing.md, borderWidth: 1, borderRadius: borderRadius.md },
  noticeTitle: { marginBottom: 2 },
  buttons: { flexDirection: 'row', gap: spacing.sm },
  button: { flex: 1 },
});
