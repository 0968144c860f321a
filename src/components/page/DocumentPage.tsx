import { StyleSheet, View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { buildDocumentHtml } from '@/lib/markup';

import { PageView } from './PageView';

interface DocumentPageProps {
  title: string;
  /** A clean fragment. */
  html: string;
  /** None for a text of the person's own. */
  updatedAt?: string;
}

/** A long text to read, such as one that the service publishes, with the day of its last change. */
export function DocumentPage({ title, html, updatedAt }: DocumentPageProps) {
  const { t, language } = useTranslation();
  const { colors, isDark } = useTheme();
  const { primary, text, textSecondary } = colors;

  return (
    <View style={[styles.sheet, { backgroundColor: colors.surface }]}>
      {updatedAt ? (
        <Text kind="note" color="textSecondary" style={styles.date}>
          {t('dom_biz.legal_updated_at', { date: updatedAt })}
        </Text>
      ) : null}
      <PageView
        title={title}
        html={buildDocumentHtml(html, { language, primary, text, textSecondary, isDark })}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: {
    flex: 1,
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    paddingHorizontal: spacing.base,
    paddingTop: spacing.base,
  },
  date: { marginBottom: spacing.sm },
});
