/*
 * Dresses a `HoldButton` as a round microphone with its caption below. The caption is also the
 * button's label, so both always say the same.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { HoldButton } from '@/components/voice/HoldButton';

interface ReadButtonProps {
  /** These three come from `useHoldToRecord`. */
  phase: 'idle' | 'recording' | 'processing';
  press: () => void;
  letGo: () => void;
  /** Says what the button does now. */
  caption: string;
  /**
   * Dims the button, as does the phase `processing`, but only this one is passed on as `disabled`.
   */
  disabled: boolean;
}

/** A large round button that is held while someone reads aloud. */
export function ReadButton({ caption, disabled, ...hold }: ReadButtonProps) {
  // `hold` carries `phase`, `press` and `letGo` to `HoldButton`. A prop added to the interface and
  // not taken out above would travel along with them.
  const { colors } = useTheme();
  // Only recording changes the colour and icon. `processing` keeps the resting look at half
  // opacity.
  const isRecording = hold.phase === 'recording';
  return (
    <View style={styles.area}>
      <HoldButton
        {...hold}
        label={caption}
        disabled={disabled}
        style={[
          styles.button,
          { backgroundColor: isRecording ? colors.error : colors.primary },
          (disabled || hold.phase === 'processing') && styles.dimmed,
        ]}
      >
        <Icon name={isRecording ? 'mic-filled' : 'mic'} size={34} color="#FFF" />
      </HoldButton>
      <Text kind="note" color="textSecondary" selectable={false}>
        {caption}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { alignItems: 'center', gap: spacing.sm },
  button: {
    width: 88,
    height: 88,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  dimmed: { opacity: 0.5 },
});
