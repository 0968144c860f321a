import type { UseMutationResult } from '@tanstack/react-query';
import { useState, type ReactElement } from 'react';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { ConsentFields, isComplete } from '@/components/phone-consent/ConsentFields';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { SubmitRow } from '@/components/ui/fields/SubmitRow';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { refusalText } from '@/lib/http';
import type { Recruit } from '@/lib/partner/client';
import { PHONE_RE } from '@/lib/phone';

interface RecruitFormProps<Member extends { phone: string }> {
  title: string;
  /** The group of the catalogue that words the form. */
  texts: 'agent.distributors' | 'distribution.teachers';
  sendCode: (phone: string) => Promise<number>;
  adding: UseMutationResult<Member, Error, Recruit>;
  /** Shows who was added. Its number is the one that the server has, or the one that was sent. */
  receipt: (member: Member, onClose: () => void) => ReactElement;
}

/** Brings someone into a partner's programme, with their consent. */
export function RecruitForm<Member extends { phone: string }>({
  title,
  texts,
  sendCode,
  adding,
  receipt,
}: RecruitFormProps<Member>) {
  const { t } = useTranslation();
  const goBack = useGoBack();
  const [consent, setConsent] = useState({ phone: '', code: '' });
  const [note, setNote] = useState('');
  const explain = (error: unknown) => refusalText(t, error, `${texts}.err_`);
  const { data: member, variables: sent } = adding;

  return (
    <ScrollScreen title={title}>
      <Card>
        <ConsentFields
          consent={consent}
          onChange={setConsent}
          texts={texts}
          sendCode={sendCode}
          explain={explain}
        >
          {PHONE_RE.test(consent.phone) && (
            <IconNote icon="helpCircle" text={t(`${texts}.phone_registered_only`)} />
          )}
        </ConsentFields>
        <IconNote icon="lock" text={t(`${texts}.consent_note`)} />
        <Input
          multiline
          maxLength={60}
          label={t(`${texts}.note`)}
          placeholder={t('common.optional')}
          value={note}
          onChangeText={setNote}
        />
        {adding.error && sent?.phone === consent.phone && (
          <Text role="alert" kind="note" color="error">
            {explain(adding.error)}
          </Text>
        )}
        <SubmitRow
          label={t(`${texts}.submit`)}
          busy={adding.isPending}
          disabled={!isComplete(consent)}
          onSubmit={() => adding.mutate({ ...consent, note: note.trim() })}
          onCancel={goBack}
        />
      </Card>
      {member && receipt({ ...member, phone: member.phone || (sent?.phone ?? '') }, goBack)}
    </ScrollScreen>
  );
}
