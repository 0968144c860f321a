import { currentLanguage, t } from '@/i18n';
import { firstCharacters } from '@/lib/text';
import { dayText } from '@/lib/time';
import { printDocument, readTypesetterStyles, sharePdf } from '@/platform/print';

import type { ExamPaperContent } from './client';
import { buildExamPaperHtml } from './paper';

/** Read once: the styles hold their fonts. */
let styles: Promise<string> | undefined;

async function buildPrintHtml(paper: ExamPaperContent): Promise<string> {
  styles ??= readTypesetterStyles();
  try {
    const css = await styles;
    return buildExamPaperHtml(paper, {
      language: currentLanguage(),
      notice: t('chat.ai_notice'),
      styles: { css },
    });
  } catch (error) {
    styles = undefined;
    throw error;
  }
}

export const printExamPaper = async (paper: ExamPaperContent): Promise<void> =>
  printDocument(await buildPrintHtml(paper));

export const exportExamPdf = async (paper: ExamPaperContent): Promise<void> =>
  sharePdf(await buildPrintHtml(paper), safeFileName(paper.title));

/** Such as "Exam_Fractions_20250307.pdf". */
export function safeFileName(title: string, day = new Date()): string {
  const name = firstCharacters(title.replace(/[^\w\u4E00-\u9FFF. -]/g, '').trim(), 40).trim() || 'exam';
  return `${t('dom_core.exam.file_prefix')}_${name}_${dayText(day).replaceAll('-', '')}.pdf`;
}
