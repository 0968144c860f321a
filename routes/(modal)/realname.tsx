import { useRouter } from 'expo-router';
import { useState } from 'react';

import { RealnameForm } from '@/components/compliance/RealnameForm';
import { RealnameIntroduction } from '@/components/compliance/RealnameIntroduction';
import { RealnameResult } from '@/components/compliance/RealnameResult';
import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { useLeaveWhenExempt } from '@/components/youth/useLeaveWhenExempt';
import { useTranslation } from '@/i18n';
import { useRealnameStatus, type Proof, type RealnameStatus } from '@/lib/compliance';

const nothing: Proof = { name: '', idNumber: '', consent: false };

export default function RealnameScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const realname = useRealnameStatus();
  const [step, setStep] = useState<'start' | 'introduction' | 'form'>('start');
  const [proof, setProof] = useState(nothing);
  useLeaveWhenExempt();

  function content(status: RealnameStatus) {
    if (step === 'form') {
      return (
        <RealnameForm
          proof={proof}
          onChange={setProof}
          onBack={() => setStep('introduction')}
          onDone={() => {
            setProof(nothing);
            setStep('start');
          }}
        />
      );
    }
    if (step === 'start' && status.verified) {
      return <RealnameResult status={status} onVerifyAgain={() => setStep('introduction')} />;
    }
    return (
      <RealnameIntroduction
        consent={proof.consent}
        onConsent={(consent) => setProof({ ...proof, consent })}
        onStart={() => setStep('form')}
      />
    );
  }

  return (
    <ScrollScreen title={t('dom_safety.realname.title')}>
      <Loaded query={realname}>{content}</Loaded>
      {!realname.isPending && (
        <Button
          kind="link"
          icon="help-circle-outline"
          label={t('dom_safety.realname.report_link')}
          onPress={() => router.navigate('/(modal)/report')}
        />
      )}
    </ScrollScreen>
  );
}
