import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useCopying } from '@/components/ui/useCopying';
import { useCountdown } from '@/components/ui/useCountdown';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { formatClassCode } from '@/lib/teacher/classes/classCode';
import { shareText } from '@/platform/share';

interface ShareCodeSheetProps {
  cls: string;
  code: string;
  onClose: () => void;
}

/** Passes the code of a class on to its students. */
export function ShareCodeSheet({ cls, code, onClose }: ShareCodeSheetProps) {
  const { t } = useTranslation();
  const [copied, copy] = useCopying();
  const [secondsLeft, showCopied] = useCountdown();
  const readable = formatClassCode(code);

  const share = () =>
    void shareText(t('teacher.share_code_text', { cls, code: readable })).then(
      (how) => how === 'copied' && showCopied(3),
      // Also where the person changes their mind.
      () => undefined,
    );

  return (
    <BottomSheet visible title={t('teacher.share_sheet_title', { cls })} onClose={onClose}>
      <View style={styles.body}>
        <Text selectable size={32} strong color="primary" centered style={styles.code}>
          {readable}
        </Text>
        <Text color="textSecondary" centered>
          {t('teacher.share_sheet_hint')}
        </Text>
        <Button
          icon={copied ? 'check' : 'clipboard'}
          label={t(copied ? 'teacher.code_copied' : 'teacher.copy_code_btn')}
          onPress={() => copy(code.trim())}
        />
        <Button
          kind="outlined"
          icon={secondsLeft ? 'check' : 'send'}
          label={t(secondsLeft ? 'teacher.code_copied' : 'teacher.system_share_btn')}
          onPress={share}
        />
        <Button kind="link" label={t('common.cancel')} onPress={onClose} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: spacing.md },
  code: { letterSpacing: 2, fontVariant: ['tabular-nums'] },
});
