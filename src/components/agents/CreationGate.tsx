/*
 * Explains why an agent cannot be created, with a way out in either case. A minor only gets the
 * reason, while anyone else is led to the real-name page, which can change the answer.
 */
import { useRouter } from 'expo-router';

import { ReloadFailure, type Loading } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { useTranslation } from '@/i18n';

interface CreationGateProps {
  /** Known to be a minor; otherwise nobody knows who the person is. */
  isMinor: boolean;
  /**
   * Goes to ReloadFailure, which stands above both messages.
   */
  check: Loading;
}

/** In place of the wizard, for those who may not create agents. */
export function CreationGate({ isMinor, check }: CreationGateProps) {
  const { t } = useTranslation();
  const router = useRouter();
  const goBack = useGoBack();
  // The minor's message has no action on purpose of its branch: only the link at the bottom leads
  // on from there, and it goes back.
  return (
    <ScrollScreen title={t('agents.create_title')}>
      <ReloadFailure query={check} />
      {isMinor ? (
        <EmptyState
          icon="shield-checkmark"
          text={t('agents.gate_minor_title')}
          hint={t('agents.gate_minor_body')}
        />
      ) : (
        <EmptyState
          icon="shield-checkmark"
          text={t('agents.gate_realname_title')}
          hint={t('agents.gate_realname_body')}
          actionLabel={t('agents.gate_realname_cta')}
          onAction={() => router.navigate('/(modal)/realname')}
        />
      )}
      <Button kind="link" label={t('common.cancel')} onPress={goBack} />
    </ScrollScreen>
  );
}
