import { useLocalSearchParams } from 'expo-router';

import { DocumentPage } from '@/components/compliance/DocumentPage';
import { Screen } from '@/components/frame/Screen';
import { EmptyView } from '@/components/ui/EmptyView';
import { ErrorView } from '@/components/ui/ErrorView';
import { LoadingView } from '@/components/ui/LoadingView';
import { useTranslation } from '@/i18n';
import { pickLocalizedDoc, useLegalDocuments } from '@/lib/compliance';
import { oneOf } from '@/lib/http';
import { plainMarkdownToHtml } from '@/lib/markup';

const titles = {
  terms: 'dom_biz.legal_title_terms',
  privacy: 'dom_biz.legal_title_privacy',
  minor: 'auth.minor_notice',
} as const;

export default function LegalScreen() {
  const { t, language } = useTranslation();
  const params = useLocalSearchParams<{ type?: string }>();
  const type = oneOf(params.type, ['terms', 'privacy', 'minor'] as const, 'terms');
  const { data: documents, isPending, refetch } = useLegalDocuments();
  const document = documents && pickLocalizedDoc(documents, type, language);
  const title = document?.title || t(titles[type]);

  function content() {
    if (isPending) return <LoadingView />;
    if (!document) return <ErrorView message={t('common.load_failed')} onRetry={() => void refetch()} />;
    if (!document.content) return <EmptyView message={t('dom_biz.legal_no_content')} />;
    return (
      <DocumentPage
        title={title}
        html={plainMarkdownToHtml(document.content)}
        updatedAt={document.updated_at}
      />
    );
  }

  return <Screen title={title}>{content()}</Screen>;
}
