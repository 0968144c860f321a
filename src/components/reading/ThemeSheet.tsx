import { StyleSheet, View } from 'react-native';

import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { READER_THEMES, type ReaderPrefs } from '@/lib/reading/preferences';
import { READER_COLORS } from '@/pages/reader/look';

interface ThemeSheetProps {
  visible: boolean;
  prefs: ReaderPrefs;
  onChange: (changes: Partial<ReaderPrefs>) => void;
  onClose: () => void;
}

/** Colours and size of the text, which changes behind the sheet. */
export function ThemeSheet({ visible, prefs, onChange, onClose }: ThemeSheetProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { fontSize } = prefs;
  const resize = (label: string, by: number) => {
    const next = Math.min(28, Math.max(12, fontSize + by));
    return (
      <Pressable
        role="button"
        aria-label={`${t('reading.font_size')} ${label}`}
        disabled={next === fontSize}
        onPress={() => onChange({ fontSize: next })}
        style={[styles.resize, { backgroundColor: colors.inputBg }, next === fontSize && styles.spent]}
      >
        <Text kind="heading" color="primary">
          {label}
        </Text>
      </Pressable>
    );
  };

  return (
    <BottomSheet visible={visible} onClose={onClose} title={t('reading.theme')}>
      <View role="radiogroup" aria-label={t('reading.theme')} style={styles.row}>
        {READER_THEMES.map((theme) => {
          const isChosen = theme === prefs.theme;
          return (
            <Pressable
              key={theme}
              role="radio"
              aria-checked={isChosen}
              aria-label={t(`reading.theme_${theme}`)}
              onPress={() => onChange({ theme })}
              style={[styles.theme, { borderColor: isChosen ? colors.primary : colors.borderStrong }]}
            >
              <View style={[styles.swatch, { backgroundColor: READER_COLORS[theme].background }]}>
                <Text kind="title" style={{ color: READER_COLORS[theme].text }}>
                  Aa
                </Text>
              </View>
              <Text kind="note" strong={isChosen} color={isChosen ? 'primary' : 'textSecondary'} centered>
                {t(`reading.theme_${theme}`)}
              </Text>
            </Pressable>
          );
        })}
      </View>
      <Text kind="heading" style={styles.label}>
        {t('reading.font_size')}
      </Text>
      <View style={styles.row}>
        {resize('A−', -2)}
        <Text kind="heading" centered style={styles.size}>
          {fontSize}
        </Text>
        {resize('A＋', 2)}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  theme: {
    flex: 1,
    gap: spacing.xs,
    padding: spacing.xs,
    paddingBottom: spacing.sm,
    borderWidth: 2,
    borderRadius: borderRadius.md,
  },
  swatch: { height: 56, alignItems: 'center', justifyContent: 'center', borderRadius: borderRadius.sm },
  label: { marginTop: spacing.xl, marginBottom: spacing.sm },
  resize: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
  spent: { opacity: 0.4 },
  size: { minWidth: 48 },
});
