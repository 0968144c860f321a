import { Placeholder } from '@/components/frame/Placeholder';

export default function AccountSecurityScreen() {
  return <Placeholder title="dom_tabs.section_account_security" />;
}
