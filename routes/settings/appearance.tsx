import { StyleSheet, Text, View } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { fontSize, spacing, useTheme } from '@/components/ui/theme';
import { switchLanguage, useTranslation } from '@/i18n';

export default function AppearanceScreen() {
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
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Text style={[styles.label, { color: colors.text }]}>{label}</Text>
      <Button kind="quiet" label={value} onPress={onPress} style={styles.button} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.base },
  label: { flexShrink: 1, fontSize: fontSize.base },
  button: { minWidth: 104 },
});
