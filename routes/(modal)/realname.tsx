import { useRouter } from 'expo-router';
import { useState } from 'react';

import { RealnameForm } from '@/components/compliance/RealnameForm';
import { RealnameIntroduction } from '@/components/compliance/RealnameIntroduction';
import { RealnameResult } from '@/components/compliance/RealnameResult';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { ErrorView } from '@/components/ui/ErrorView';
import { LoadingView } from '@/components/ui/LoadingView';
import { useLeaveWhenExempt } from '@/components/youth/useLeaveWhenExempt';
import { useTranslation } from '@/i18n';
import { useRealnameStatus, type Proof } from '@/lib/compliance';
import { errorText } from '@/lib/http';

const nothing: Proof = { name: '', idNumber: '', consent: false };

export default function RealnameScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const { data: status, isPending, error, refetch } = useRealnameStatus();
  const [step, setStep] = useState<'start' | 'introduction' | 'form'>('start');
  const [proof, setProof] = useState(nothing);
  useLeaveWhenExempt();

  function content() {
    if (isPending) return <LoadingView />;
    if (!status) return <ErrorView message={errorText(t, error)} onRetry={() => void refetch()} />;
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
      {content()}
      <Button
        kind="link"
        icon="help-circle-outline"
        label={t('dom_safety.realname.report_link')}
        onPress={() => router.navigate('/(modal)/report')}
      />
    </ScrollScreen>
  );
}
