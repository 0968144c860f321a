import { StyleSheet, View } from 'react-native';

import { PageView } from '@/components/page/PageView';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ExamPaperContent } from '@/lib/exams/client';
import { buildExamPaperHtml } from '@/lib/exams/paper';

/** As in print: 210 millimetres. */
const sheetWidth = 794;

/** The paper as it will be printed. */
export function PaperPreview({ paper }: { paper: ExamPaperContent }) {
  const { t, language } = useTranslation();
  const { colors } = useTheme();
  const html = buildExamPaperHtml(paper, {
    language,
    notice: t('chat.ai_notice'),
    styles: { href: 'vendor/katex.min.css' },
  });
  return (
    <View style={styles.desk}>
      <View style={[styles.sheet, { borderColor: colors.borderStrong }]}>
        <PageView html={html} title={paper.title || t('exam.title')} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  desk: { flex: 1, alignItems: 'center', padding: spacing.md },
  sheet: {
    flex: 1,
    width: '100%',
    maxWidth: sheetWidth,
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: borderRadius.md,
    backgroundColor: '#FFF',
  },
});
