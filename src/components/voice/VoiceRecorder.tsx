import { ActivityIndicator, StyleSheet } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useDictation } from '@/lib/voice';

import { HoldButton } from './HoldButton';

interface VoiceRecorderProps {
  onTranscript: (text: string) => void;
  /** An answer is on its way: it can't be spoken to now. */
  disabled?: boolean;
  /** Takes a title and a message. Without it, a dialog shows them. */
  onError?: (title: string, message: string) => void;
}

/** Hold it to speak, let it go to have the words as text. */
export function VoiceRecorder({ onTranscript, disabled = false, onError }: VoiceRecorderProps) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { phase, press, letGo } = useDictation({ onTranscript, onError, disabled });

  const recording = phase === 'recording';
  const busy = phase === 'processing' || (disabled && !recording);
  const ink = recording ? '#FFF' : busy ? colors.textSecondary : colors.text;
  const label = {
    idle: disabled ? t('chat.voice_ai_replying') : t('chat.voice_press_to_talk'),
    recording: t('chat.voice_release_to_send'),
    processing: t('chat.voice_transcribing'),
  }[phase];

  return (
    <HoldButton
      phase={phase}
      press={press}
      letGo={letGo}
      label={label}
      disabled={disabled}
      style={[
        styles.button,
        { backgroundColor: recording ? colors.error : colors.surfaceLight },
        { borderColor: recording ? colors.error : colors.borderStrong },
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={colors.textSecondary} />
      ) : (
        <Icon name={recording ? 'mic-filled' : 'mic'} size={18} color={recording ? '#FFF' : colors.primary} />
      )}
      <Text selectable={false} numberOfLines={1} style={[styles.label, { color: ink }]}>
        {label}
      </Text>
    </HoldButton>
  );
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: borderRadius.full,
  },
  label: { flexShrink: 1, fontWeight: fontWeight.medium },
});
