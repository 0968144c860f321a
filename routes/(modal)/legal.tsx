import { useLocalSearchParams } from 'expo-router';

import { Loaded } from '@/components/frame/Loaded';
import { Screen } from '@/components/frame/Screen';
import { DocumentPage } from '@/components/page/DocumentPage';
import { EmptyView } from '@/components/ui/EmptyView';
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
  const documents = useLegalDocuments();
  const document = documents.data && pickLocalizedDoc(documents.data, type, language);
  const title = document?.title || t(titles[type]);

  return (
    <Screen title={title}>
      <Loaded query={{ ...documents, data: document }} failure={t('common.load_failed')}>
        {({ content, updated_at }) =>
          content ? (
            <DocumentPage title={title} html={plainMarkdownToHtml(content)} updatedAt={updated_at} />
          ) : (
            <EmptyView message={t('dom_biz.legal_no_content')} />
          )
        }
      </Loaded>
    </Screen>
  );
}
