import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useCopying } from '@/components/ui/useCopying';
import { useCountdown } from '@/components/ui/useCountdown';
import { BottomSheet } from '@/components/ui/windows/BottomSheet';
import { useTranslation } from '@/i18n';
import { formatClassCode } from '@/lib/teacher/classes/classCode';
import type { TeacherClass } from '@/lib/teacher/classes/client';
import { shareText } from '@/platform/share';

/** Passes the code of a class on to its students. */
export function ShareCodeSheet({ shared, onClose }: { shared: TeacherClass; onClose: () => void }) {
  const { t } = useTranslation();
  const [copied, copy] = useCopying();
  const [secondsLeft, showCopied] = useCountdown();
  const { display, join_code } = shared;
  const code = formatClassCode(join_code);

  const share = () =>
    void shareText(t('teacher.share_code_text', { cls: display, code })).then(
      (how) => how === 'copied' && showCopied(3),
      // Also where the person changes their mind.
      () => undefined,
    );

  return (
    <BottomSheet visible title={t('teacher.share_sheet_title', { cls: display })} onClose={onClose}>
      <View style={styles.body}>
        <Text selectable size={32} strong color="primary" centered style={styles.code}>
          {code}
        </Text>
        <Text color="textSecondary" centered>
          {t('teacher.share_sheet_hint')}
        </Text>
        <Button
          icon={copied ? 'check' : 'clipboard'}
          label={t(copied ? 'teacher.code_copied' : 'teacher.copy_code_btn')}
          onPress={() => copy(join_code.trim())}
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
