/*
 * Heads an agent's page with its face, name, running state and description on a coloured ground.
 * Those who may manage the agent also get a button to have the description written anew. The work
 * itself is the caller's: the button calls onDescribe, and isDescribing comes back as a prop to
 * show that it is under way.
 */
import { StyleSheet, View } from 'react-native';

import { ColorGround } from '@/components/ui/ColorGround';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { BotRecord } from '@/lib/agents';

import { TutorAvatar } from './TutorAvatar';

interface BotHeroProps {
  bot: BotRecord;
  /**
   * While true, the button is disabled, faded and marked busy, so a second press cannot start the
   * work again.
   */
  isDescribing: boolean;
  /** Has the description written anew. */
  onDescribe: () => void;
}

/** Who an agent is, and whether it runs. */
export function BotHero({ bot, isDescribing, onDescribe }: BotHeroProps) {
  const { t } = useTranslation();
  // An agent without a name goes by its id here, in the title as well as in the avatar's label.
  const name = bot.name || bot.bot_id;
  // Compared with one status only, so every other one reads as stopped.
  const isRunning = bot.status === 'running';
  // The description takes no room when it is empty. The notice below it does not depend on the
  // record and is shown for every agent.
  return (
    <ColorGround style={styles.card}>
      <View style={styles.head}>
        <View style={styles.ring}>
          <TutorAvatar seed={bot.bot_id} name={name} emoji={bot.emoji} color={bot.color} />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={2} kind="title" color="white">
            {name}
          </Text>
          <View style={[styles.pill, isRunning && styles.running]}>
            <View style={[styles.dot, isRunning && styles.runningDot]} />
            <Text kind="caption" strong color="white">
              {t(isRunning ? 'agents.running' : 'agents.stopped_label')}
            </Text>
          </View>
        </View>
      </View>
      {bot.description ? <Text color="white">{bot.description}</Text> : null}
      <Text kind="caption" style={styles.notice}>
        {t('dom_ws.bot_virtual_notice')}
      </Text>
      {bot.can_manage && (
        <Pressable
          role="button"
          aria-busy={isDescribing}
          disabled={isDescribing}
          onPress={onDescribe}
          style={[styles.describe, isDescribing && styles.busy]}
        >
          <Icon name="refresh" size={16} color="#FFF" />
          <Text kind="note" strong color="white">
            {t(isDescribing ? 'agents.regenerating' : 'agents.regenerate_desc')}
          </Text>
        </Pressable>
      )}
    </ColorGround>
  );
}

/**
 * Text and overlays are fixed whites, not theme colours, because they lie on the coloured ground.
 * The styles running, runningDot and busy come last in their arrays, so they override the plain
 * look: a running pill turns from translucent white to translucent green. The ring adds 4 on each
 * side of the avatar, which makes 60 of its default 52.
 */
const styles = StyleSheet.create({
  card: { gap: spacing.md, padding: spacing.lg, borderRadius: borderRadius.lg, ...shadows.elevated },
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.base },
  ring: { padding: 4, borderRadius: borderRadius.full, backgroundColor: 'rgba(255, 255, 255, 0.3)' },
  texts: { flex: 1, alignItems: 'flex-start', gap: spacing.xs },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: borderRadius.full,
    backgroundColor: 'rgba(255, 255, 255, 0.2)',
  },
  running: { backgroundColor: 'rgba(52, 199, 89, 0.35)' },
  dot: {
    width: 8,
    height: 8,
    borderRadius: borderRadius.full,
    backgroundColor: 'rgba(255, 255, 255, 0.7)',
  },
  runningDot: { backgroundColor: '#A7F3C0' },
  notice: { color: 'rgba(255, 255, 255, 0.85)' },
  describe: {
    alignSelf: 'flex-start',
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: spacing.base,
    borderRadius: borderRadius.md,
    backgroundColor: 'rgba(255, 255, 255, 0.2)',
  },
  busy: { opacity: 0.5 },
});
