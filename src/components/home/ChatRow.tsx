import { LinearGradient } from 'expo-linear-gradient';
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/components/ui/Icon';
import { PressableScale } from '@/components/ui/PressableScale';
import { Text } from '@/components/ui/Text';
import { borderRadius, fontWeight, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useGestureSafeLongPress } from '@/components/ui/useGestureSafeLongPress';
import { useTranslation } from '@/i18n';
import { useDeleteChatSession, type ChatSession } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { initial } from '@/lib/text';

import { useHomeMetrics } from './useHomeMetrics';

interface ChatRowProps {
  session: ChatSession;
  subtitle: string;
}

/** An earlier chat. A press opens it, a long one asks whether to delete it. */
export function ChatRow({ session: { session_id, title: ownTitle }, subtitle }: ChatRowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { row } = useHomeMetrics();
  const router = useRouter();
  const onLongPress = useGestureSafeLongPress();
  const { mutateAsync: deleteSession } = useDeleteChatSession();
  const title = ownTitle || t('common.untitled');

  const open = () =>
    router.navigate({ pathname: '/(workspace)/chat/[sessionId]', params: { sessionId: session_id } });

  const askToDelete = () =>
    void dialog.confirm({
      title: t('common.delete'),
      message: t('chat.delete_session_named', { title }),
      confirmText: t('common.delete'),
      destructive: true,
      action: () => deleteSession(session_id),
    });

  return (
    <PressableScale
      onPress={open}
      {...onLongPress(askToDelete)}
      style={[styles.row, { minHeight: row.height - 2, backgroundColor: colors.surface }]}
    >
      <LinearGradient
        colors={[colors.primaryLight, colors.secondary]}
        style={[styles.avatar, { width: row.avatar, height: row.avatar }]}
      >
        <Text
          aria-hidden
          maxFontSizeMultiplier={1.2}
          size={0.42 * row.avatar}
          color="white"
          style={styles.letter}
        >
          {initial(title)}
        </Text>
      </LinearGradient>
      <View style={styles.texts}>
        <Text numberOfLines={1} size={row.title} strong>
          {title}
        </Text>
        <Text numberOfLines={1} size={row.subtitle} color="textSecondary">
          {subtitle}
        </Text>
      </View>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: spacing.sm,
    paddingHorizontal: 14,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  avatar: { alignItems: 'center', justifyContent: 'center', borderRadius: borderRadius.full },
  letter: { fontWeight: fontWeight.bold },
  texts: { flex: 1, gap: 2 },
});
