import { useState } from 'react';

import { Screen } from '@/components/frame/Screen';
import { EmptyView } from '@/components/ui/EmptyView';
import { useTranslation } from '@/i18n';
import { useShadowSets } from '@/lib/english/queries';
import { bandLabel, setLabel, shelfLabel, type Band } from '@/lib/english/shadow';
import { keepResumePoint, keepShelfAndBand, type ShadowPlace } from '@/lib/english/shadowPlace';

import { Run } from './Run';
import { SetList } from './SetList';

/** The sets of a shelf and band, and the one that is being read. */
export function Sets({ place }: { place: ShadowPlace }) {
  const { t } = useTranslation();
  const [shelf, setShelf] = useState(place.shelf);
  const [band, setBand] = useState(place.band);
  const [resume, setResume] = useState(place.resume);
  const [run, setRun] = useState<{ set: number; start: number } | null>(null);
  const sets = useShadowSets(shelf, band);

  function choose(nextShelf: string, next: Band) {
    setShelf(nextShelf);
    setBand(next);
    setRun(null);
    keepShelfAndBand(nextShelf, next);
  }

  const card = run && sets.data?.[run.set];
  if (!run || !card) {
    return (
      <SetList
        sets={sets}
        shelf={shelf}
        band={band}
        resume={resume}
        onChoose={choose}
        onStart={(set, start) => setRun({ set, start })}
      />
    );
  }

  const label = bandLabel(t, band);
  const leave = () => setRun(null);
  const total = sets.data?.length ?? 0;
  const n = card.sentences.length;
  if (n === 0) {
    return (
      <Screen title={t('english.speaking.shadow')} onBack={leave}>
        <EmptyView icon="volume" message={t('english.shadow.empty')} />
      </Screen>
    );
  }

  function keepPlace(i: number) {
    const point = { shelf, band, scene_id: card?.scene_id ?? '', i };
    setResume(point);
    keepResumePoint(point);
  }

  return (
    <Run
      key={run.set}
      set={{ card, rows: card.sentences }}
      shelf={shelf}
      band={band}
      title={setLabel(card, label)}
      placeOf={(i) =>
        `${shelfLabel(t, shelf)} · ${label} · ${t('english.shadow.progress', { set: run.set + 1, total, i, n })}`
      }
      start={Math.min(run.start, n - 1)}
      onPlace={keepPlace}
      onLeave={leave}
      onNextSet={run.set + 1 < total ? () => setRun({ set: run.set + 1, start: 0 }) : undefined}
      onUpgrade={(next) => choose(shelf, next)}
    />
  );
}
