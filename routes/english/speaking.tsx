import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { SpeakingExams, SpeakingLevels } from '@/components/english/speaking/Catalogue';
import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { audioAvailable } from '@/lib/english/call';
import { useSceneCardGroups, useShadowPlace } from '@/lib/english/queries';
import { bandLabel, shelfLabel } from '@/lib/english/shadow';
import { ownKey } from '@/lib/ownKey';

/** Where speaking begins: a free call, reading along, scenes and exam topics. */
export default function EnglishSpeakingScreen() {
  const { t } = useTranslation();
  const groups = useSceneCardGroups();
  return (
    <ScrollScreen title={t('english.speaking.title')} onRefresh={groups.refetch}>
      {!audioAvailable() && <NoSound />}
      <FreeCall />
      <ReadAlong />
      <Loaded query={groups}>
        {(all) => (
          <>
            <SpeakingLevels groups={all} />
            <SpeakingExams groups={all} />
          </>
        )}
      </Loaded>
    </ScrollScreen>
  );
}

function NoSound() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.warning, { backgroundColor: colors.dangerSoft }]}>
      <Icon name="alertTriangle" size={18} color={colors.dangerText} />
      <Text kind="note" color="dangerText" style={styles.grow}>
        {t('english.speaking.no_audio_module')}
      </Text>
    </View>
  );
}

function FreeCall() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  return (
    <Pressable
      role="button"
      onPress={() => router.navigate({ pathname: '/english/call', params: { own: ownKey } })}
      style={[styles.call, { backgroundColor: colors.primary }]}
    >
      <View style={styles.row}>
        <Icon name="headset" size={30} color="#FFF" />
        <View style={styles.grow}>
          <Text kind="title" color="white">
            {t('english.speaking.hero_free')}
          </Text>
          <Text kind="note" color="white" numberOfLines={2}>
            {t('english.speaking.hero_free_sub')}
          </Text>
        </View>
      </View>
      <View style={[styles.go, { backgroundColor: colors.surface }]}>
        <Icon name="phone" size={16} color={colors.primary} />
        <Text strong color="primary">
          {t('english.speaking.hero_go')}
        </Text>
      </View>
    </Pressable>
  );
}

function ReadAlong() {
  const { t } = useTranslation();
  const router = useRouter();
  const { data: place } = useShadowPlace();
  const position = place?.isKnown && { shelf: shelfLabel(t, place.shelf), band: bandLabel(t, place.band) };
  return (
    <Card title={t('english.speaking.sec_shadow')} hint={t('english.speaking.sec_shadow_sub')}>
      <Text color="textSecondary">
        {position ? t('english.speaking.shadow_pos', position) : t('english.speaking.shadow_sub')}
      </Text>
      <View style={styles.row}>
        <Button
          kind="outlined"
          icon="volume"
          label={t('english.speaking.shadow_go')}
          onPress={() => router.navigate('/english/shadow')}
          style={styles.grow}
        />
        <Button
          kind="quiet"
          label={t('english.speaking.shadow_profile')}
          onPress={() => router.navigate('/english/shadow-profile')}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  warning: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: borderRadius.md,
  },
  grow: { flex: 1 },
  call: { gap: spacing.base, padding: spacing.lg, borderRadius: borderRadius.lg },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  go: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    borderRadius: borderRadius.full,
  },
});
