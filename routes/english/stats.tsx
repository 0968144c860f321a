import { useState } from 'react';

import { GrammarStats, WordStats } from '@/components/english/stats/LearnedStats';
import { ShadowStats, SpeakingStats } from '@/components/english/stats/SpokenStats';
import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { useEnglishStats, useRecentCalls, useRecentRuns, useVoiceProfile } from '@/lib/english/queries';
import { queryClient } from '@/lib/query';

const tabs = ['words', 'grammar', 'speaking', 'shadow'] as const;

/** How someone's English stands: words, grammar, calls and reading along. */
export default function EnglishStatsScreen() {
  const { t } = useTranslation();
  const [tab, setTab] = useState<(typeof tabs)[number]>('words');
  // All are asked for together, so that no tab has to load.
  const stats = useEnglishStats();
  const calls = useRecentCalls();
  const runs = useRecentRuns();
  const profile = useVoiceProfile();
  const Learned = tab === 'words' ? WordStats : GrammarStats;
  return (
    <ScrollScreen
      title={t('english.stats.title')}
      onRefresh={() => queryClient.refetchQueries({ queryKey: ['english'], type: 'active' })}
    >
      <ViewSwitch
        views={tabs.map((value) => ({ value, label: t(`english.stats.tab_${value}`) }))}
        current={tab}
        onChange={setTab}
      />
      {tab === 'speaking' && <SpeakingStats calls={calls} />}
      {tab === 'shadow' && <ShadowStats runs={runs} profile={profile} />}
      {(tab === 'words' || tab === 'grammar') && (
        <Loaded query={stats} message={t('common.loading')}>
          {(all) => <Learned stats={all} />}
        </Loaded>
      )}
    </ScrollScreen>
  );
}
