import { RecruitForm } from '@/components/partner/RecruitForm';
import { ConsentReceipt } from '@/components/phone-consent/ConsentReceipt';
import { useTranslation } from '@/i18n';
import { sendAgentDistributorCode } from '@/lib/partner/client';
import { useAddDistributor } from '@/lib/partner/queries';

export default function AgentAddDistributorScreen() {
  const { t } = useTranslation();
  return (
    <RecruitForm
      title={t('agent.distributors.add')}
      texts="agent.distributors"
      sendCode={sendAgentDistributorCode}
      adding={useAddDistributor()}
      receipt={(_, onClose) => (
        <ConsentReceipt
          title={t('agent.distributors.receipt_title')}
          hint={t('agent.distributors.receipt_hint')}
          onClose={onClose}
        />
      )}
    />
  );
}
