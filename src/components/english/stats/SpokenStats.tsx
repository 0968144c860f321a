import { useRouter, type Href } from 'expo-router';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import { Loaded } from '@/components/frame/Loaded';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Meter } from '@/components/ui/figures/Meter';
import { ListNotice } from '@/components/ui/ListNotice';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { HistoryPage } from '@/lib/english/client';
import { gradeOf, minutesOf } from '@/lib/english/history';
import { wordSamplesAim } from '@/lib/english/profile';
import {
  recentRows,
  type useRecentCalls,
  type useRecentRuns,
  type useVoiceProfile,
} from '@/lib/english/queries';
import type { SpeakingSummary } from '@/lib/english/speakingClient';

import { ShadowRunListRow, SpeakingRow } from './HistoryRows';

/** How the calls went. */
export function SpeakingStats({ calls }: { calls: ReturnType<typeof useRecentCalls> }) {
  const { t } = useTranslation();
  const router = useRouter();
  return (
    <Loaded query={calls} message={t('common.loading')}>
      {(page) => (
        <>
          <Card title={t('english.stats.tab_speaking')}>
            <CallFigures summary={page.summary} />
            <Button
              icon="phone"
              label={t('english.stats.sp_goto')}
              onPress={() => router.navigate('/english/speaking')}
            />
          </Card>
          <Recent
            title={t('english.stats.sp_recent')}
            page={page}
            all="/english/speaking/sessions-history"
            empty={t('english.stats.sp_empty')}
            renderRow={(row) => <SpeakingRow key={row.id} row={row} />}
          />
        </>
      )}
    </Loaded>
  );
}

function CallFigures({ summary }: { summary: SpeakingSummary }) {
  const { t } = useTranslation();
  const { week_n, week_sec, week_avg, all_n, all_sec } = summary;
  return (
    <View>
      <View style={styles.row}>
        <Text strong style={styles.grow}>
          {t('english.stats.sp_week', { n: week_n, min: minutesOf(week_sec) })}
        </Text>
        {week_avg !== null && (
          <Text strong color={gradeOf(week_avg)}>
            {t('english.stats.sp_avg', { s: week_avg })}
          </Text>
        )}
        {week_avg === null && week_n > 0 && (
          <Text color="textSecondary">{t('english.stats.sp_pending')}</Text>
        )}
      </View>
      <Text kind="note" color="textSecondary">
        {t('english.stats.sp_total', { n: all_n, min: minutesOf(all_sec) })}
      </Text>
    </View>
  );
}

interface ShadowStatsProps {
  runs: ReturnType<typeof useRecentRuns>;
  profile: ReturnType<typeof useVoiceProfile>;
}

/** How reading along went. */
export function ShadowStats({ runs, profile }: ShadowStatsProps) {
  const { t } = useTranslation();
  const router = useRouter();
  return (
    <>
      <ProfileCard profile={profile} />
      <Loaded query={runs} message={t('common.loading')}>
        {(page) => {
          const { week_n, week_avg_pron, all_n, all_sentences } = page.summary;
          return (
            <>
              <Card title={t('english.stats.tab_shadow')}>
                <View>
                  <View style={styles.row}>
                    <Text strong style={styles.grow}>
                      {t('english.stats.sh_week', { n: week_n })}
                    </Text>
                    {week_avg_pron !== null && (
                      <Text strong color={gradeOf(week_avg_pron)}>
                        {t('english.stats.sh_avg_pron', { s: week_avg_pron })}
                      </Text>
                    )}
                  </View>
                  <Text kind="note" color="textSecondary">
                    {t('english.stats.sh_total', {
                      n: all_n,
                      sentences: t('english.stats.n_sentences', { n: all_sentences }),
                    })}
                  </Text>
                </View>
                <Button
                  icon="volume"
                  label={t('english.stats.sh_goto')}
                  onPress={() => router.navigate('/english/shadow')}
                />
              </Card>
              <Recent
                title={t('english.stats.sh_recent')}
                page={page}
                all="/english/speaking/shadow-history"
                empty={t('english.stats.sh_empty')}
                renderRow={(row) => <ShadowRunListRow key={row.id} row={row} />}
              />
            </>
          );
        }}
      </Loaded>
    </>
  );
}

function ProfileCard({ profile }: Pick<ShadowStatsProps, 'profile'>) {
  const { t } = useTranslation();
  return (
    <Card>
      <Heading
        title={t('english.shadow.profile_title')}
        link={{ label: t('english.stats.sh_open'), href: '/english/shadow-profile' }}
      />
      <ProfileFigures profile={profile} />
    </Card>
  );
}

function ProfileFigures({ profile }: Pick<ShadowStatsProps, 'profile'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { data, error, isFetching, refetch } = profile;
  if (!data) {
    const failed = error && !isFetching;
    return (
      <ListNotice
        text={failed ? t('english.shadow.profile_error') : undefined}
        onRetry={failed ? () => void refetch() : undefined}
      />
    );
  }
  const { total_word_samples: n } = data;
  return (
    <>
      <Meter percent={(n / wordSamplesAim) * 100} color={colors.primary} />
      <Text kind="note" color="textSecondary">
        {t('english.shadow.profile_samples', { n })}
      </Text>
    </>
  );
}

interface RecentProps<Row> {
  title: string;
  page: HistoryPage<Row, unknown>;
  /** Where all of them are. */
  all: Href;
  empty: string;
  renderRow: (row: Row) => ReactElement;
}

function Recent<Row>({ title, page: { items, total }, all, empty, renderRow }: RecentProps<Row>) {
  const { t } = useTranslation();
  return (
    <Card>
      <Heading
        title={title}
        link={total > recentRows ? { label: t('english.stats.view_all'), href: all } : undefined}
      />
      {items.length === 0 ? <Text color="textSecondary">{empty}</Text> : items.map(renderRow)}
    </Card>
  );
}

function Heading({ title, link }: { title: string; link?: { label: string; href: Href } }) {
  return (
    <View style={styles.heading}>
      <Text role="heading" aria-level={2} size={16} strong style={styles.grow}>
        {title}
      </Text>
      {link && (
        <TextLink alone href={link.href}>
          {link.label}
        </TextLink>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  heading: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  grow: { flex: 1 },
});
