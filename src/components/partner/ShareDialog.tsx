import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { refusalText } from '@/lib/http';
import type { AgentDistributorRow } from '@/lib/partner/client';
import { rateText } from '@/lib/partner/money';
import { useSetRate } from '@/lib/partner/queries';

interface ShareDialogProps {
  distributor: AgentDistributorRow;
  /** Both in basis points. */
  quota: number;
  usual: number;
  onClose: () => void;
}

/** Sets what a distributor gets of each order. */
export function ShareDialog({ distributor, quota, usual, onClose }: ShareDialogProps) {
  const { t } = useTranslation();
  const { user_id: userId, display_name: name, rate_bp_override } = distributor;
  const [share, setShare] = useState(String((rate_bp_override ?? usual) / 100));
  const [failure, setFailure] = useState('');
  const { mutateAsync: setRate, isPending } = useSetRate();
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const percent = share.trim() ? Number(share) : NaN;
  const isValid = percent >= 0 && percent <= 100;

  async function save() {
    setFailure('');
    try {
      await setRate({ userId, rate: Math.round(percent * 100) });
      if (isOpen.current) onClose();
    } catch (error) {
      const reason = refusalText(t, error, 'agent.distributors.err_');
      if (isOpen.current) setFailure(reason);
      else void dialog.alert(`${name || '--'}: ${reason}`);
    }
  }

  return (
    <Modal
      visible
      centered
      title={t('agent.distributors.rate_title', { p: rateText(quota) })}
      onClose={onClose}
    >
      <View style={styles.form}>
        <Text kind="note" color="textSecondary">
          {t('agent.distributors.rate_hint', { p: rateText(quota) })}
        </Text>
        <Input
          label={`${name || '--'} (%)`}
          placeholder="30"
          keyboardType="decimal-pad"
          maxLength={6}
          value={share}
          onChangeText={(text) => {
            setShare(text.replace(/[^\d.]/g, ''));
            setFailure('');
          }}
          error={failure || (share && !isValid ? t('agent.distributors.err_rate_invalid') : undefined)}
        />
        <Button label={t('common.save')} busy={isPending} disabled={!isValid} onPress={() => void save()} />
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({ form: { gap: spacing.base } });
