import { useMutation } from '@tanstack/react-query';
import { useNavigation, useRouter } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { PageView, type PageHandle } from '@/components/page/PageView';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { plainifyMath } from '@/lib/markup/formulas/plain';
import type { ReadingMaterial, ReadingUnit } from '@/lib/reading/client';
import { companionChat, openCompanion } from '@/lib/reading/companion';
import { usePlaceKeeper, type Place } from '@/lib/reading/place';
import type { ReaderPrefs } from '@/lib/reading/preferences';
import { useAddBookmark, useAnnotations, useSaveAnnotation, useUnits } from '@/lib/reading/queries';
import { startWithin } from '@/lib/text';
import { buildPage } from '@/pages/kit/document';
import { markup } from '@/pages/kit/markup';
import type { PageUnit, ReaderPage, ReaderPageMessage } from '@/pages/reader/contract';
import { READER_COLORS, readerVariables, swatchOf } from '@/pages/reader/look';
import { unitHtml } from '@/pages/reader/unit';

import { OutlineDrawer } from './OutlineDrawer';
import { Pager } from './Pager';
import { SelectionBar } from './SelectionBar';

/** Where someone is led. */
export interface Target extends Place {
  quote: string;
}

interface ReaderProps {
  workspaceId: string;
  material: ReadingMaterial;
  /** Where it opens. Another one, later on, moves the open page. */
  target: Target;
  prefs: ReaderPrefs;
  isOutlineOpen: boolean;
  onCloseOutline: () => void;
}

type Selection = Extract<ReaderPageMessage, { type: 'selection' }>;

/** A material, as one page that lives as long as it is read and is told only what changes. */
export function Reader({ workspaceId, material, target, prefs, isOutlineOpen, onCloseOutline }: ReaderProps) {
  const { t, language } = useTranslation();
  const router = useRouter();
  const navigation = useNavigation();
  const { material_id: id, outline } = material;
  const total = Math.max(1, material.unit_count);
  const within = (locator: number) => Math.min(total, Math.max(1, Math.floor(locator)));

  const page = useRef<PageHandle<ReaderPage>>(null);
  const [loads, setLoads] = useState(0);
  const [goal, setGoal] = useState({ ...target, jump: 1, locator: within(target.locator) });
  const [current, setCurrent] = useState(goal.locator);
  const [followed, setFollowed] = useState(target);
  const [selection, setSelection] = useState<Selection>();

  function go(locator: number, { quote = '', percentage = 0 }: Partial<Target> = {}) {
    const unit = within(locator);
    setGoal(({ jump }) => ({ jump: jump + 1, locator: unit, percentage, quote }));
    setCurrent(unit);
    setSelection(undefined);
  }
  if (target !== followed) {
    setFollowed(target);
    go(target.locator, target);
  }

  const [html] = useState(() => {
    const look = { colors: READER_COLORS[prefs.theme], size: prefs.fontSize, language };
    return buildPage('reader', look, '<main id="doc"></main>');
  });
  const { theme, fontSize, lineHeight } = prefs;
  useEffect(() => {
    if (loads > 0) page.current?.call('showLook', theme, readerVariables({ theme, fontSize, lineHeight }));
  }, [loads, theme, fontSize, lineHeight]);

  const locators = [current - 1, current, current + 1].filter((locator) => locator >= 1 && locator <= total);
  const units = useUnits(id, locators, current);
  const [built] = useState(() => new WeakMap<ReadingUnit, string>());
  const shown = useRef<{ load: number; units: Map<number, string> }>({ load: 0, units: new Map() });

  /** A text is made into markup once. */
  function show({ data, error, isFetching }: (typeof units)[number], locator: number): PageUnit {
    if (data) {
      const html = built.get(data) ?? (data.text.trim() ? unitHtml(data.text) : '');
      built.set(data, html);
      return { locator, html, isText: true };
    }
    const html =
      error && !isFetching
        ? markup`<div class="failure"><p>${errorText(t, error)}</p><button data-do="retry" data-locator="${locator}">${t('common.retry')}</button></div>`
        : markup`<div class="wait" role="status" aria-label="${t('common.loading')}"></div>`;
    return { locator, html: String(html), isText: false };
  }

  useEffect(() => {
    if (loads === 0) return;
    const before = shown.current.load === loads ? shown.current.units : new Map<number, string>();
    const all = units.map((unit, index) => show(unit, locators[index] ?? 0));
    const news = all.filter(({ locator, html }) => before.get(locator) !== html);
    if (news.length === 0 && before.size === all.length) return;
    page.current?.call('showUnits', locators, news);
    shown.current = { load: loads, units: new Map(all.map(({ locator, html }) => [locator, html])) };
  });

  const { data: annotations } = useAnnotations(id);
  useEffect(() => {
    if (loads === 0 || !annotations) return;
    const near = annotations.filter(({ locator }) => Math.abs(locator - current) <= 1);
    const quotes = near.map(({ annotation_id, locator, quote, color, selectors: [selector] }) => ({
      id: annotation_id,
      locator,
      quote: selector?.exact ?? quote,
      prefix: selector?.prefix ?? '',
      suffix: selector?.suffix ?? '',
      color: swatchOf(color),
    }));
    page.current?.call('showQuotes', quotes);
  }, [loads, annotations, current]);

  useEffect(() => {
    if (loads > 0) page.current?.call('applyReaderAction', goal);
  }, [loads, goal]);

  const keepPlace = usePlaceKeeper(id, (place) => go(place.locator, place));
  // Someone may leave before the page can tell where it went.
  const keepGoal = useEffectEvent(() => keepPlace(goal.locator, goal.percentage));
  /** How far into the current unit. */
  const reached = useRef(0);
  useEffect(() => {
    reached.current = goal.percentage;
    if (goal.jump > 1) keepGoal();
  }, [goal]);
  const clearSelection = () => {
    page.current?.call('clearSelection');
    setSelection(undefined);
  };

  function receive(message: ReaderPageMessage) {
    if (message.type === 'selection') setSelection(message.text ? message : undefined);
    else if (message.type === 'retry') void units[locators.indexOf(message.locator)]?.refetch();
    else if (message.type === 'goto') {
      if (message.locator > 0) go(message.locator);
    } else if (message.jump === goal.jump) {
      // Otherwise it was on its way when someone went elsewhere.
      setCurrent(message.locator);
      reached.current = message.percentage;
      keepPlace(message.locator, message.percentage);
    }
  }

  const { mutate: highlight, isPending: isHighlighting } = useSaveAnnotation(id);
  const { mutate: bookmark, isPending: isBookmarking } = useAddBookmark(id);
  const { mutate: ask, isPending: isOpening } = useMutation({
    mutationFn: ({ text, locator }: Selection) => {
      const title = t('reading.companion_title', { title: material.title || material.filename });
      const passage = { workspaceId, materialId: id, locator, selection: startWithin(text, 2000) };
      return openCompanion({ workspaceId, title, materialId: id }).then((session) =>
        companionChat(session, passage),
      );
    },
    onError: (error) => dialog.alert(errorText(t, error), { title: t('reading.open_failed') }),
  });

  return (
    <View style={styles.fill}>
      <Pager current={current} total={total} onGo={go} />
      <View style={[styles.fill, { backgroundColor: READER_COLORS[theme].background }]}>
        <PageView<ReaderPage, ReaderPageMessage>
          page={page}
          script="reader"
          html={html}
          title={material.title || material.filename}
          onReady={() => {
            // A page that was loaded again goes on where it was.
            if (loads > 0) go(current, { percentage: reached.current });
            setLoads(loads + 1);
          }}
          onMessage={receive}
        />
      </View>
      {selection && (
        <SelectionBar
          busy={isOpening ? 'ask' : isHighlighting ? 'highlight' : isBookmarking ? 'bookmark' : undefined}
          onAsk={() =>
            ask(selection, {
              onSuccess: (chat) => {
                if (navigation.isFocused()) router.navigate(chat);
              },
            })
          }
          onHighlight={() => {
            const { locator, prefix, suffix } = selection;
            const quote = startWithin(selection.text, 2000);
            const selectors = [{ type: 'TextQuoteSelector' as const, exact: quote, prefix, suffix }];
            highlight(
              { locator, kind: 'highlight', color: 'yellow', quote, selectors },
              { onSuccess: clearSelection },
            );
          }}
          onBookmark={() =>
            bookmark(
              { locator: selection.locator, label: startWithin(plainifyMath(selection.text), 60) },
              { onSuccess: clearSelection },
            )
          }
        />
      )}
      <OutlineDrawer
        visible={isOutlineOpen}
        entries={outline}
        current={current}
        onClose={onCloseOutline}
        onGo={go}
      />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
