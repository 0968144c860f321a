import { Placeholder } from '@/components/frame/Placeholder';

export default function MinorNoticeScreen() {
  return <Placeholder title="auth.minor_notice" />;
}
