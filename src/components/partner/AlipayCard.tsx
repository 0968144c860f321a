import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { FoldingTitle } from '@/components/ui/Folding';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import { bindAlipay, type Programme } from '@/lib/partner/client';
import { readBalance } from '@/lib/partner/queries';

interface AlipayCardProps {
  programme: Programme;
  isBound: boolean;
  onBind: () => void;
}

/** Where the money goes. Another account takes the place of the one before. */
export function AlipayCard({ programme, isBound, onBind }: AlipayCardProps) {
  const { t } = useTranslation();
  const [account, setAccount] = useState('');
  const [name, setName] = useState('');
  const [isOpen, setOpen] = useState(false);
  const binding = useMutation({
    mutationFn: () => bindAlipay(programme, account.trim(), name.trim()),
    onSuccess: () => {
      setAccount('');
      setName('');
      setOpen(false);
      onBind();
      void readBalance(programme);
    },
  });
  const isKnown = isBound || binding.isSuccess;

  /** What was said of the account before is no longer true of this one. */
  const type = (set: (text: string) => void) => (text: string) => {
    if (!binding.isPending) binding.reset();
    set(text);
  };

  return (
    <Card title={isKnown ? undefined : t('distribution.alipay_bind')}>
      {isKnown && (
        <FoldingTitle
          title={t(binding.isSuccess ? 'distribution.bind_ok' : 'distribution.bound')}
          isOpen={isOpen}
          onToggle={() => setOpen(!isOpen)}
        />
      )}
      {(isOpen || !isKnown) && (
        <>
          <Input
            label={t('distribution.alipay_account')}
            autoCapitalize="none"
            autoCorrect={false}
            editable={!binding.isPending}
            value={account}
            onChangeText={type(setAccount)}
          />
          <Input
            label={t('distribution.alipay_name_hint')}
            autoCapitalize="none"
            editable={!binding.isPending}
            value={name}
            onChangeText={type(setName)}
          />
          {binding.error && (
            <Text role="alert" kind="note" color="error">
              {errorText(t, binding.error)}
            </Text>
          )}
          <Button
            kind="outlined"
            label={t('distribution.bind_save')}
            busy={binding.isPending}
            disabled={!account.trim() || !name.trim()}
            onPress={() => binding.mutate()}
          />
        </>
      )}
    </Card>
  );
}
