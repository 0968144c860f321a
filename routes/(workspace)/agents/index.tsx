import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { BotCard } from '@/components/agents/BotCard';
import { List } from '@/components/frame/List';
import { Screen } from '@/components/frame/Screen';
import { Button } from '@/components/ui/Button';
import { EmptyView } from '@/components/ui/EmptyView';
import { readableWidth, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useBots } from '@/lib/agents';
import { getRealnameStatus } from '@/lib/compliance/client';
import { dialog } from '@/lib/dialog';

export default function AgentsListScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();
  const bots = useBots();
  const [isChecking, setChecking] = useState(false);

  async function openCreate() {
    setChecking(true);
    // Where it can't be told, the next screen asks again.
    const status = await getRealnameStatus().catch(() => null);
    setChecking(false);
    if (!navigation.isFocused()) return;
    if (status && !status.verified) {
      const verifies = await dialog.confirm({
        title: t('agents.gate_realname_title'),
        message: t('agents.gate_realname_body'),
        confirmText: t('agents.gate_realname_cta'),
      });
      if (verifies) router.navigate('/(modal)/realname');
    } else if (status?.is_minor === true) {
      await dialog.alert(t('agents.gate_minor_body'), { title: t('agents.gate_minor_title') });
    } else router.navigate('/(workspace)/agents/create');
  }

  return (
    <Screen title={t('agents.title')}>
      <View style={styles.list}>
        <List
          query={bots}
          items={bots.data}
          keyOf={({ bot_id }) => bot_id}
          loadingText={t('agents.loading')}
          empty={<EmptyView icon="bot" message={t('agents.empty')} />}
          renderItem={(bot) => {
            const params = { botId: bot.bot_id };
            return (
              <BotCard
                item={bot}
                onChat={() => router.navigate({ pathname: '/(workspace)/agents/[botId]/chat', params })}
                onSettings={() => router.navigate({ pathname: '/(workspace)/agents/[botId]', params })}
              />
            );
          }}
        />
      </View>
      <View
        style={[
          styles.foot,
          { paddingBottom: spacing.md + insets.bottom, backgroundColor: colors.surface },
          { borderTopColor: colors.border },
        ]}
      >
        <Button
          kind="outlined"
          icon="sparkles"
          label={t('agents.souls')}
          onPress={() => router.navigate('/(workspace)/agents/souls')}
          style={styles.button}
        />
        <Button
          icon="plus"
          label={t('common.create')}
          busy={isChecking}
          onPress={() => void openCreate()}
          style={styles.button}
        />
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  foot: {
    ...readableWidth,
    flexDirection: 'row',
    gap: spacing.md,
    paddingTop: spacing.md,
    paddingHorizontal: spacing.base,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  button: { flex: 1 },
});
