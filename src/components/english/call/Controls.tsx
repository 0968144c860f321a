/*
 * Shows the state of the conversation above a row of four round buttons: mute, phrases, hang up
 * and interrupt. `turn` and `isMuted` come from the parent and decide every look here, and each
 * press goes back up through a callback. The buttons share one base, `Round`, which `CtlBtn` fills
 * with a themed icon and `HangUp` with a larger red one.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon, type IconName } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { Call } from '@/lib/english/call';

import { Wave } from './Wave';

interface ControlsProps {
  turn: Call['turn'];
  /**
   * Turns the first button into its opposite: icon, label and colour change together, and it is
   * announced as pressed.
   */
  isMuted: boolean;
  onMute: () => void;
  onPhrases: () => void;
  onHangUp: () => void;
  /**
   * Can be called only while `turn` is `speaking`, since the button is disabled at other times.
   */
  onInterrupt: () => void;
}

/** Whose turn it is, and what can be done in a call. */
export function Controls({ turn, isMuted, onMute, onPhrases, onHangUp, onInterrupt }: ControlsProps) {
  const { t } = useTranslation();
  return (
    <>
      <Turn turn={turn} />
      <View style={styles.row}>
        <CtlBtn
          icon={isMuted ? 'micOff' : 'mic'}
          label={t(isMuted ? 'english.call.btn_unmute' : 'english.call.btn_mute')}
          look={isMuted ? 'danger' : 'plain'}
          pressed={isMuted}
          onPress={onMute}
        />
        <CtlBtn icon="messageCircle" label={t('english.call.btn_frames')} onPress={onPhrases} />
        <HangUp onPress={onHangUp} />
        <CtlBtn
          icon="zap"
          label={t('english.call.btn_interrupt')}
          look={turn === 'speaking' ? 'active' : 'plain'}
          disabled={turn !== 'speaking'}
          onPress={onInterrupt}
        />
      </View>
    </>
  );
}

/**
 * The turn becomes part of a translation key, such as `english.call.st_thinking`, so each value
 * that `turn` can take needs a text of its own.
 */
function Turn({ turn }: { turn: Call['turn'] }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const isOwn = turn === 'user_turn';
  // The user's own turn comes first, then `thinking`. Any other value, `speaking` among them, gets
  // the primary colour.
  const dot = isOwn ? colors.success : turn === 'thinking' ? colors.textMuted : colors.primary;
  return (
    <View role="status" style={styles.turn}>
      <View style={[styles.dot, { backgroundColor: dot }]} />
      <Text kind="note" strong={isOwn} color={isOwn ? 'successText' : 'textSecondary'}>
        {t(`english.call.st_${turn}`)}
      </Text>
      {isOwn && <Wave compact color={colors.success} />}
    </View>
  );
}

interface CtlBtnProps {
  icon: IconName;
  label: string;
  look?: 'plain' | 'active' | 'danger';
  /**
   * Leave it out for a button that isn't a toggle. `aria-pressed` is then undefined, and no on or
   * off state is announced.
   */
  pressed?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

function CtlBtn({ icon, label, look = 'plain', pressed, disabled = false, onPress }: CtlBtnProps) {
  const { colors } = useTheme();
  // Background and icon colour are picked as a pair, so that they can't be mixed. A new look needs
  // an entry here.
  const { ground, ink } = {
    plain: { ground: colors.inputBg, ink: colors.textSecondary },
    active: { ground: colors.infoSoft, ink: colors.primary },
    danger: { ground: colors.dangerSoft, ink: colors.dangerText },
  }[look];
  return (
    <Round label={label} ground={ground} pressed={pressed} disabled={disabled} onPress={onPress}>
      <Icon name={icon} size={22} color={ink} />
    </Round>
  );
}

/**
 * Uses `Round` directly, since `CtlBtn` has no larger size and no look with a white icon on a
 * solid ground. The phone is turned by 135 degrees to look like a receiver laid down.
 */
function HangUp({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Round large label={t('english.call.btn_end')} ground={colors.error} onPress={onPress}>
      <Icon name="phone" size={26} color="#FFF" style={styles.down} />
    </Round>
  );
}

interface RoundProps {
  label: string;
  ground: string;
  large?: boolean;
  pressed?: boolean;
  disabled?: boolean;
  onPress: () => void;
  children: ReactNode;
}

/**
 * The label is both the visible caption and the accessible name. The caption is cut after two
 * lines, but the name stays whole.
 */
function Round({ label, ground, large = false, pressed, disabled, onPress, children }: RoundProps) {
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-pressed={pressed}
      disabled={disabled}
      onPress={onPress}
      style={[styles.control, disabled && styles.disabled]}
    >
      <View style={[styles.round, large && styles.large, { backgroundColor: ground }]}>{children}</View>
      <Text kind="caption" color="textSecondary" centered numberOfLines={2}>
        {label}
      </Text>
    </Pressable>
  );
}

/**
 * Each control takes an equal share of the row. They are aligned at the bottom, so that with
 * captions of equal height the circle of 64 rises 12 above those of 52 instead of hanging below
 * them.
 */
const styles = StyleSheet.create({
  turn: {
    minHeight: 24,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
  },
  dot: { width: 8, height: 8, borderRadius: borderRadius.full },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.xs },
  control: { flex: 1, alignItems: 'center', gap: spacing.xs },
  disabled: { opacity: 0.45 },
  round: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.full,
  },
  large: { width: 64, height: 64 },
  down: { transform: [{ rotate: '135deg' }] },
});
