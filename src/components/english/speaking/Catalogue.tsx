import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { examLabel, examRows, levelLabel, levelRows } from '@/lib/english/scenes';
import type { SceneCardGroups } from '@/lib/english/speakingClient';

import { Tile } from './Tile';

/** The levels that have scenes to talk about. */
export function SpeakingLevels({ groups }: { groups: SceneCardGroups }) {
  const { t } = useTranslation();
  const router = useRouter();
  const rows = levelRows(groups);
  if (rows.length === 0) return null;
  return (
    <Card
      title={t('english.speaking.sec_level')}
      hint={t('english.speaking.sec_level_sub')}
      style={styles.card}
    >
      {rows.map(({ level, count, samples, tile }) => (
        <Row
          key={level}
          tile={
            <Tile tile={tile}>
              <Text kind="heading" style={{ color: tile.fg }}>
                {t(`english.speaking.lv_tile_${level}`)}
              </Text>
            </Tile>
          }
          title={levelLabel(t, level)}
          subtitle={samples.join(' · ')}
          count={`${count} ${t('english.speaking.unit_scenes', { count })}`}
          onPress={() => router.navigate({ pathname: '/english/speaking/scenes', params: { level } })}
        />
      ))}
    </Card>
  );
}

/** The oral exams that have topics to practise. */
export function SpeakingExams({ groups }: { groups: SceneCardGroups }) {
  const { t } = useTranslation();
  const router = useRouter();
  const rows = examRows(groups);
  if (rows.length === 0) return null;
  return (
    <Card
      title={t('english.speaking.sec_exam')}
      hint={t('english.speaking.sec_exam_sub')}
      style={styles.card}
    >
      {rows.map(({ exam, count, tile }) => (
        <Row
          key={exam}
          tile={
            <Tile tile={tile}>
              <Icon name="graduationCap" color={tile.fg} />
            </Tile>
          }
          title={examLabel(t, exam)}
          count={`${count} ${t('english.speaking.unit_topics', { count })}`}
          onPress={() => router.navigate({ pathname: '/english/speaking/exams', params: { exam } })}
        />
      ))}
    </Card>
  );
}

interface RowProps {
  tile: ReactNode;
  title: string;
  subtitle?: string;
  count: string;
  onPress: () => void;
}

function Row({ tile, title, subtitle, count, onPress }: RowProps) {
  const { colors } = useTheme();
  return (
    <Pressable role="button" onPress={onPress} style={styles.row}>
      {tile}
      <View style={styles.texts}>
        <Text strong numberOfLines={1}>
          {title}
        </Text>
        {subtitle ? (
          <Text kind="note" color="textSecondary" numberOfLines={1}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      <Text kind="note" color="textSecondary">
        {count}
      </Text>
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1 },
});
