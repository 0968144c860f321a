/*
 * Tells the user why a call failed and offers to leave, to retry or, if the call got a session, to
 * open its report. It only reads the call; retrying and leaving are up to the parent.
 */
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Call } from '@/lib/english/call';

interface CallFailureProps {
  call: Call;
  onRetry: () => void;
  onLeave: () => void;
}

/** In place of the controls: why the call did not begin or broke off, and the ways on. */
export function CallFailure({ call: { failure, hasBegun, sessionId }, onRetry, onLeave }: CallFailureProps) {
  const { t } = useTranslation();
  const router = useRouter();
  // Having begun outweighs the cause: a running call that breaks off reads `lost` even if
  // `failure` is `mic_permission`. Before the beginning, that cause gives `mic_denied` and
  // everything else `failed`.
  const reason = hasBegun ? 'lost' : failure === 'mic_permission' ? 'mic_denied' : 'failed';
  return (
    <>
      <Text role="alert" strong color="dangerText" centered>
        {t(`english.call.${reason}`)}
      </Text>
      <View style={styles.row}>
        <Button kind="quiet" label={t('english.call.back')} onPress={onLeave} style={styles.grow} />
        <Button label={t('common.retry')} onPress={onRetry} style={styles.grow} />
      </View>
      {sessionId !== undefined && (
        <Button
          kind="link"
          label={t('english.call.view_report')}
          onPress={() => router.replace({ pathname: '/english/report/[sid]', params: { sid: sessionId } })}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  grow: { flex: 1 },
});
