import { StyleSheet, View } from 'react-native';

import { PageView } from '@/components/page/PageView';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { ExamPaperContent } from '@/lib/exams/client';
import { buildExamPaperHtml } from '@/lib/exams/paper';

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
    <View style={[styles.frame, { borderColor: colors.borderStrong }]}>
      <PageView html={html} title={paper.title || t('exam.title')} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    flex: 1,
    margin: spacing.md,
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: borderRadius.md,
    backgroundColor: '#FFF',
  },
});
