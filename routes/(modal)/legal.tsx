import { Placeholder } from '@/components/frame/Placeholder';

export default function LegalScreen() {
  return <Placeholder title="dom_biz.legal_title_terms" />;
}
