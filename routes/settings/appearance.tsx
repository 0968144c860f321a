/*
 * Lets the user change the theme and the language, with one button for each in a shared row
 * layout. Neither choice is kept in state here: the theme and translation hooks own them, and the
 * presses call their functions.
 */
import { StyleSheet, View } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { switchLanguage, useTranslation } from '@/i18n';

export default function AppearanceScreen() {
  // The language is treated as a pair: 'en' switches to 'zh', and any other value switches to
  // 'en'. A third language would need more than these two tests.
  const { t, language } = useTranslation();
  const { toggle } = useTheme();
  return (
    <ScrollScreen title={t('settings.appearance')}>
      <Card>
        <Choice label={t('settings.theme')} value={t('settings.light')} onPress={toggle} />
        <Choice
          label={t('settings.language')}
          value={t(language === 'en' ? 'dom_tabs.lang_en' : 'dom_tabs.lang_zh')}
          onPress={() => void switchLanguage(language === 'en' ? 'zh' : 'en')}
        />
      </Card>
    </ScrollScreen>
  );
}

/** The button names what holds now; a press changes it. */
function Choice({ label, value, onPress }: { label: string; value: string; onPress: () => void }) {
  return (
    <View style={styles.row}>
      <Text style={styles.label}>{label}</Text>
      <Button kind="quiet" label={value} onPress={onPress} style={styles.button} />
    </View>
  );
}

/**
 * The minimum width keeps short values from shrinking the button, and a long label gives way by
 * wrapping.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.base },
  label: { flexShrink: 1 },
  button: { minWidth: 104 },
});
