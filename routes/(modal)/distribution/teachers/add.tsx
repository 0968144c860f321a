import { RecruitForm } from '@/components/partner/RecruitForm';
import { ConsentReceipt } from '@/components/phone-consent/ConsentReceipt';
import { useTranslation } from '@/i18n';
import { sendTeacherClaimCode } from '@/lib/partner/client';
import { useRecruitTeacher } from '@/lib/partner/queries';

export default function DistAddTeacherScreen() {
  const { t } = useTranslation();
  return (
    <RecruitForm
      title={t('distribution.teachers.add_teacher')}
      texts="distribution.teachers"
      sendCode={sendTeacherClaimCode}
      adding={useRecruitTeacher()}
      receipt={({ display_name, phone }, onClose) => (
        <ConsentReceipt
          title={t('distribution.teachers.receipt_title')}
          hint={t('distribution.teachers.receipt_hint')}
          account={{
            status: t('distribution.teachers.receipt_title'),
            name: display_name,
            phone,
            copyLabel: t('distribution.teachers.copy_info'),
          }}
          onClose={onClose}
        />
      )}
    />
  );
}
