import { View } from 'react-native';

import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { WordReadResult } from '@/lib/english/readGateClient';

/** How well a word was read. */
export function ReadResult({ result, assisted }: { result: WordReadResult; assisted: boolean }) {
  const { t } = useTranslation();
  const { score, heard_ok, heard, tip, passed } = result;
  const color = score >= 85 ? 'successText' : score >= 60 ? 'warningText' : 'dangerText';
  return (
    <View role="status">
      <Text size={40} strong centered color={color}>
        {score}
      </Text>
      {!heard_ok && (
        <Text strong centered color="dangerText">
          {t('english.read.heard_wrong', { heard: heard || '—' })}
        </Text>
      )}
      {heard_ok && tip ? (
        <Text centered color="warningText">
          {tip}
        </Text>
      ) : null}
      {passed && (
        <Text strong centered color="successText">
          {t('english.read.passed')}
        </Text>
      )}
      {assisted && (
        <Text kind="note" centered color="textSecondary">
          {t('english.read.assisted_note')}
        </Text>
      )}
    </View>
  );
}
