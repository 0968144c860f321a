import { useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useCopying } from '@/components/ui/useCopying';
import { Modal } from '@/components/ui/windows/Modal';
import { useTranslation } from '@/i18n';

interface ConsentReceiptProps {
  title: string;
  /** How the new member goes on. */
  hint: string;
  /** What can be passed on to them. */
  account?: {
    status: string;
    /** Left out where the account tells none; may be empty. */
    name?: string;
    phone: string;
    copyLabel: string;
    /** It was asked for, and is copied as the receipt opens. */
    isWanted?: boolean;
  };
  onClose: () => void;
}

/** Tells that someone was added, and what to let them know. */
export function ConsentReceipt({ title, hint, account, onClose }: ConsentReceiptProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Modal centered visible title={title} onClose={onClose}>
      <View style={styles.content}>
        <View style={[styles.mark, { backgroundColor: colors.successSoft }]}>
          <Icon name="checkCircle" size={32} color={colors.success} />
        </View>
        {account ? (
          <AccountToCopy account={account} hint={hint} />
        ) : (
          <Text color="textSecondary" centered>
            {hint}
          </Text>
        )}
        <Button kind={account ? 'link' : 'filled'} label={t('common.done')} onPress={onClose} />
      </View>
    </Modal>
  );
}

function AccountToCopy({ account, hint }: Required<Pick<ConsentReceiptProps, 'account' | 'hint'>>) {
  const { t } = useTranslation();
  const [copied, copy] = useCopying();
  const { status, name, phone, copyLabel, isWanted } = account;
  const all = [status, name, `${t('teacher.phone')} ${phone}`, hint].filter((line) => line !== undefined);
  const copyAll = () => copy(all.join('\n'));

  const onOpen = useEffectEvent(() => {
    if (isWanted) copyAll();
  });
  useEffect(() => onOpen(), []);

  return (
    <>
      <Text color="successText" centered>
        {status}
      </Text>
      {name !== undefined && (
        <Text selectable kind="title" centered>
          {name || '--'}
        </Text>
      )}
      <View style={styles.phone}>
        <Text kind="note" color="textSecondary">
          {t('teacher.phone')}
        </Text>
        <Text selectable kind="heading" style={styles.number}>
          {phone}
        </Text>
        <Button kind="link" icon="clipboard" label={t('teacher.copy')} onPress={() => copy(phone)} />
      </View>
      <Text kind="note" color="textSecondary" centered>
        {hint}
      </Text>
      <Button label={copied ? t('teacher.copied') : copyLabel} onPress={copyAll} />
    </>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.md },
  mark: {
    width: 56,
    height: 56,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  phone: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  number: { flex: 1 },
});
