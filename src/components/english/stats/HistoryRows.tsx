import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Tile } from '@/components/english/speaking/Tile';
import { Badge } from '@/components/ui/figures/Badge';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { durText, fmtDate, gradeOf } from '@/lib/english/history';
import { cleanCardTitle } from '@/lib/english/scenes';
import { runLabel } from '@/lib/english/shadow';
import type { PastShadowRun } from '@/lib/english/shadowClient';
import type { SpeakingSession } from '@/lib/english/speakingClient';

/** A call that is over, and leads to its report. */
export function SpeakingRow({ row }: { row: SpeakingSession }) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  return (
    <Pressable
      role="button"
      onPress={() => router.navigate({ pathname: '/english/report/[sid]', params: { sid: row.id } })}
      style={styles.row}
    >
      <Tile tile={{ bg: colors.infoSoft }}>
        <Icon name={row.mode === 'exam' ? 'graduationCap' : 'phone'} size={18} color={colors.primary} />
      </Tile>
      <Texts
        title={cleanCardTitle(row.card_title) || t('english.speaking.hero_free')}
        details={[fmtDate(row.started_at), durText(t, row.seconds)]}
      />
      {row.display_total === null ? (
        <Badge label={t('english.stats.sp_pending')} tone="quiet" />
      ) : (
        <Score score={row.display_total} />
      )}
      <Icon name="chevronRight" size={18} color={colors.textMuted} />
    </Pressable>
  );
}

/** A set or a drill that was read along. */
export function ShadowRunListRow({ row }: { row: PastShadowRun }) {
  const { t } = useTranslation();
  const look = row.drill ? { bg: '#F1E9FF', fg: '#7C3AED' } : { bg: '#E7F7EE', fg: '#1B8C3A' };
  return (
    <View style={styles.row}>
      <Tile tile={look}>
        <Icon name={row.drill ? 'target' : 'volume'} size={18} color={look.fg} />
      </Tile>
      <Texts
        title={runLabel(t, row)}
        details={[
          fmtDate(row.completed_at),
          t('english.stats.sh_sentences', { n: row.sentences_n }),
          t('english.stats.sh_acc', { n: row.avg_acc }),
        ]}
      />
      {row.avg_pron === null ? <Text color="textMuted">—</Text> : <Score score={row.avg_pron} />}
    </View>
  );
}

function Texts({ title, details }: { title: string; details: string[] }): ReactNode {
  return (
    <View style={styles.texts}>
      <Text strong numberOfLines={1}>
        {title}
      </Text>
      <Text kind="note" color="textSecondary">
        {details.filter(Boolean).join(' · ')}
      </Text>
    </View>
  );
}

const Score = ({ score }: { score: number }) => (
  <Text kind="heading" color={gradeOf(score)}>
    {score}
  </Text>
);

const styles = StyleSheet.create({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  texts: { flex: 1 },
});
