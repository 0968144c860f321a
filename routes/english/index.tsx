import { useRouter } from 'expo-router';
import { useState } from 'react';

import { BankGroups } from '@/components/english/home/BankGroups';
import { EntryBar } from '@/components/english/home/EntryBar';
import { TodayCard } from '@/components/english/home/TodayCard';
import { Loaded } from '@/components/frame/Loaded';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Text } from '@/components/ui/Text';
import { ViewSwitch } from '@/components/ui/ViewSwitch';
import { useTranslation } from '@/i18n';
import { bankAxes, type BankAxis } from '@/lib/english/banks';
import { useEnglishStats, useWordBankChoice, useWordBanks } from '@/lib/english/queries';

/** Where English learning begins: the day so far, its four areas, and the word banks. */
export default function EnglishHomeScreen() {
  const { t } = useTranslation();
  const router = useRouter();
  const [axis, setAxis] = useState<BankAxis>('standard');
  const banks = useWordBanks();
  const { data: stats } = useEnglishStats();
  const { chosenId, choose } = useWordBankChoice(banks.data);

  const learn = (bankId: string | number) =>
    router.navigate({ pathname: '/english/learn', params: { bankId } });

  return (
    <ScrollScreen title={t('english.title')}>
      <TodayCard today={stats?.today} />
      <EntryBar onWords={chosenId === undefined ? undefined : () => learn(chosenId)} />
      <Text role="heading" kind="title">
        {t('english.home.greeting')}
      </Text>
      <ViewSwitch
        views={bankAxes.map((value) => ({ value, label: t(`english.home.tab_${value}`) }))}
        current={axis}
        onChange={setAxis}
      />
      <Loaded query={banks}>
        {(all) => (
          <BankGroups
            banks={all}
            axis={axis}
            chosenId={chosenId}
            onChoose={(bank) => {
              choose(bank);
              learn(bank.id);
            }}
          />
        )}
      </Loaded>
    </ScrollScreen>
  );
}
