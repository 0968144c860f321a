/*
 * Draws one agent of a list as a card with two separate targets. Pressing the card calls onChat,
 * while the settings button lies over its top right corner and calls onSettings. The card keeps no
 * state: name, face and running mark all come from the record it is given.
 */
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { BotRecord } from '@/lib/agents';

import { TutorAvatar } from './TutorAvatar';

interface BotCardProps {
  item: BotRecord;
  onChat: () => void;
  onSettings: () => void;
}

/** An agent in a list. Its settings lie above the rest, which leads to the conversation. */
export function BotCard({ item, onChat, onSettings }: BotCardProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { bot_id, description, emoji, color, status } = item;
  // An empty name is replaced too, and the replacement also goes into the spoken labels of both
  // targets and the avatar.
  const name = item.name || t('common.untitled');
  // Any status other than 'running' is shown as stopped, with the error colour.
  const isRunning = status === 'running';

  // The settings button is a sibling of the pressable card and not its child, so that a press on
  // it does not also open the conversation. Coming later, it is drawn on top.
  return (
    <View>
      <PressableScale
        aria-label={`${t('chat.chat')} ${name}`}
        onPress={onChat}
        style={[styles.card, { backgroundColor: colors.surface }]}
      >
        <View>
          <TutorAvatar seed={bot_id} name={name} emoji={emoji} color={color} />
          <View
            role="img"
            aria-label={t(isRunning ? 'agents.running' : 'agents.stopped_label')}
            style={[
              styles.dot,
              { borderColor: colors.surface, backgroundColor: isRunning ? colors.success : colors.error },
            ]}
          />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} strong style={styles.name}>
            {name}
          </Text>
          {description ? (
            <Text numberOfLines={2} kind="note" color="textSecondary">
              {description}
            </Text>
          ) : null}
          <View style={styles.foot}>
            <Text numberOfLines={1} kind="caption" color="textSecondary" style={styles.badge}>
              {t('dom_ws.aigc_virtual_badge')}
            </Text>
            <View style={[styles.pill, { backgroundColor: colors.primary }]}>
              <Text kind="caption" strong color="white">
                {t('chat.chat')}
              </Text>
              <Icon name="chevronRight" size={14} color="#FFF" />
            </View>
          </View>
        </View>
      </PressableScale>
      <IconButton
        icon="settings"
        label={`${t('agents.settings')}: ${name}`}
        size={20}
        onPress={onSettings}
        style={styles.settings}
      />
    </View>
  );
}

/**
 * Some sizes here depend on each other. The dot is placed against the avatar's default size of 52:
 * from 40 it reaches to 54, so it overhangs the lower right by 2, and its border in the card's
 * colour cuts it out from the face. The right margin of the name keeps long names from running
 * under the settings button.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  dot: {
    position: 'absolute',
    left: 40,
    top: 40,
    width: 14,
    height: 14,
    borderWidth: 2,
    borderRadius: borderRadius.full,
  },
  texts: { flex: 1, gap: 2 },
  name: { marginRight: 36 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.xs },
  badge: { flex: 1 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingLeft: spacing.md,
    paddingRight: spacing.sm,
    paddingVertical: spacing.xs,
    borderRadius: borderRadius.full,
  },
  settings: { position: 'absolute', top: 2, right: 2 },
});
