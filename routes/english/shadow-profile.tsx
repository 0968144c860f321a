import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { EmptyView } from '@/components/ui/EmptyView';
import { Badge } from '@/components/ui/figures/Badge';
import { Meter } from '@/components/ui/figures/Meter';
import { Text } from '@/components/ui/Text';
import { spacing, toneColors, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { toneOf, wordSamplesAim } from '@/lib/english/profile';
import { useVoiceProfile } from '@/lib/english/queries';
import type { VoiceProfile } from '@/lib/english/shadowClient';
import { readShadowPlace } from '@/lib/english/shadowPlace';

/** Which sounds someone says well, and which they can drill. */
export default function EnglishShadowProfileScreen() {
  const { t } = useTranslation();
  const router = useRouter();

  async function drill(focus: string) {
    const { shelf } = await readShadowPlace();
    router.navigate({ pathname: '/english/shadow', params: { drill: focus, level: shelf } });
  }

  return (
    <ScrollScreen title={t('english.shadow.profile_title')}>
      <Loaded
        query={useVoiceProfile()}
        message={t('common.loading')}
        failure={t('english.shadow.profile_error')}
      >
        {({ total_word_samples: n, unlocked, classes }) => (
          <>
            <Samples count={n} unlocked={unlocked} />
            {unlocked && classes.length === 0 && (
              <EmptyView icon="target" message={t('english.shadow.profile_no_class')} />
            )}
            {unlocked &&
              classes.map((sound) => (
                <SoundCard key={sound.class} sound={sound} onDrill={() => void drill(sound.class)} />
              ))}
            <Text kind="note" color="textSecondary">
              {t('english.shadow.profile_note')}
            </Text>
          </>
        )}
      </Loaded>
    </ScrollScreen>
  );
}

function Samples({ count, unlocked }: { count: number; unlocked: boolean }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <Card>
      <View style={styles.row}>
        <Text strong style={styles.grow}>
          {t('english.shadow.profile_samples', { n: count })}
        </Text>
        <Text color="textSecondary">{`${count}/${wordSamplesAim}`}</Text>
      </View>
      <Meter percent={(count / wordSamplesAim) * 100} color={colors.primary} height={8} />
      {!unlocked && (
        <Text kind="note" color="textSecondary">
          {t('english.shadow.profile_locked')}
        </Text>
      )}
    </Card>
  );
}

const looks = {
  weak: ['bad', '#E5484D'],
  wip: ['warning', '#E18A00'],
  solid: ['good', '#2FA35C'],
} as const;

interface SoundCardProps {
  sound: VoiceProfile['classes'][number];
  onDrill: () => void;
}

function SoundCard({ sound, onDrill }: SoundCardProps) {
  const { t } = useTranslation();
  const tone = toneOf(sound.avg);
  const [badge, bar] = looks[tone];
  return (
    <Card style={styles.row}>
      <View style={[styles.grow, styles.sound]}>
        <View style={styles.row}>
          <Badge label={sound.class} tone={badge} />
          <Text kind="note" color="textSecondary" style={styles.grow}>
            {`${t(`english.shadow.tone.${tone}`)} · ${t('english.shadow.class_samples', { n: sound.samples })}`}
          </Text>
          <Text kind="heading" color={toneColors[badge].ink}>
            {sound.avg}
          </Text>
        </View>
        <Meter percent={sound.avg} color={bar} />
      </View>
      <Button kind="outlined" icon="target" label={t('english.shadow.drill_go')} onPress={onDrill} />
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  grow: { flex: 1 },
  sound: { gap: spacing.sm },
});
