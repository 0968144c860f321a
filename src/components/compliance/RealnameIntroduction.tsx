/*
 * Lays out the step before a real-name check: two cards of reasons, a row to tick for consent and
 * a button to start. Nothing is kept here. The parent holds `consent`, is told the wished value
 * through `onConsent` and passes it down again, which both ticks the row and enables the button.
 */
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';

interface RealnameIntroductionProps {
  consent: boolean;
  /**
   * Gets the new value, not a press event: a tap while `consent` is false calls `onConsent(true)`.
   * The tick doesn't move until the parent renders again with that value.
   */
  onConsent: (consent: boolean) => void;
  onStart: () => void;
}

/** Says what the ID number is for, and asks for the consent that the law wants given separately. */
export function RealnameIntroduction({ consent, onConsent, onStart }: RealnameIntroductionProps) {
  const { t } = useTranslation();
  return (
    <>
      <Reason
        icon="shield-checkmark"
        title={t('dom_safety.realname.why_title')}
        hint={t('dom_safety.realname.why_body')}
      />
      <Reason
        icon="lock-closed"
        title={t('dom_safety.realname.store_title')}
        hint={t('dom_safety.realname.store_body')}
      />
      <ChoiceRow
        checked={consent}
        onPress={() => onConsent(!consent)}
        label={t('dom_safety.realname.consent')}
      >
        <Text kind="note">{t('dom_safety.realname.consent')}</Text>
      </ChoiceRow>
      <Button label={t('dom_safety.realname.start')} disabled={!consent} onPress={onStart} />
    </>
  );
}

/**
 * The texts take the width that the icon leaves, so a long hint wraps inside the card.
 */
function Reason({ icon, title, hint }: { icon: IconName; title: string; hint: string }) {
  const { colors } = useTheme();
  return (
    <Card style={styles.reason}>
      <Icon name={icon} size={28} color={colors.primary} />
      <View style={styles.texts}>
        <Text role="heading" size={16} strong>
          {title}
        </Text>
        <Text kind="note" color="textSecondary">
          {hint}
        </Text>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  reason: { flexDirection: 'row' },
  texts: { flex: 1, gap: spacing.xs },
});
