import { useEffect, useRef, useState } from 'react';

import { PageView, type PageHandle } from '@/components/page/PageView';
import { useTheme } from '@/components/ui/theme';
import { useTranslation, type Translate } from '@/i18n';
import type { BookBlock } from '@/lib/books/client';
import { buildBlock } from '@/pages/book/blocks';
import type { ChapterPage, ChapterPageMessage, PageBlock } from '@/pages/book/contract';
import { buildPage } from '@/pages/kit/document';

interface ChapterTextProps {
  bookTitle: string;
  /** Undefined until they are there: meanwhile the page gets ready. */
  blocks: BookBlock[] | undefined;
  /** While one block is changed, no other can be. */
  isBusy: boolean;
  onAction: (message: ChapterPageMessage) => void;
}

const body = '<p id="book"></p><main id="blocks"></main>';

/** How long the phone may work on blocks before the page shows those that are ready, in milliseconds. */
const sliceMs = 12;

/** A chapter, as one page that lives as long as the screen and is told only what changes. */
export function ChapterText({ bookTitle, blocks, isBusy, onAction }: ChapterTextProps) {
  const { t, language } = useTranslation();
  const { colors } = useTheme();
  const page = useRef<PageHandle<ChapterPage>>(null);
  const [loads, setLoads] = useState(0);
  const [html] = useState(() => {
    const look = { colors: { ...colors, background: colors.surface }, size: 16, language, zoom: 5 };
    return buildPage('book', look, body);
  });
  const [built] = useState(() => new WeakMap<BookBlock, { t: Translate; html: string }>());
  const shown = useRef<{ load: number; blocks: Map<string, string> }>({ load: 0, blocks: new Map() });

  useEffect(() => {
    if (loads === 0 || !blocks) return;
    // A page that was loaded anew is empty.
    if (shown.current.load !== loads) shown.current = { load: loads, blocks: new Map() };
    const before = shown.current.blocks;
    const ids = idsOf(blocks);

    /** A block that did not change keeps the markup that was made for it. */
    const build = (block: BookBlock) => {
      const known = built.get(block);
      const html = known?.t === t ? known.html : buildBlock(block, t);
      built.set(block, { t, html });
      return html;
    };
    let next = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    /** The first blocks can be read while the others are still made. */
    function showMore() {
      const until = performance.now() + sliceMs;
      const news: PageBlock[] = [];
      while (blocks && next < blocks.length && performance.now() < until) {
        const [id = '', html] = [ids[next], build(blocks[next]!)];
        if (before.get(id) !== html) news.push({ id, html });
        before.set(id, html);
        next += 1;
      }
      page.current?.call('showBlocks', ids, news);
      if (next < ids.length) timer = setTimeout(showMore);
    }
    showMore();
    return () => clearTimeout(timer);
  }, [loads, blocks, t, built]);

  useEffect(() => {
    if (loads > 0) page.current?.call('showTitle', bookTitle);
  }, [loads, bookTitle]);

  useEffect(() => {
    if (loads > 0) page.current?.call('setBusy', isBusy);
  }, [loads, isBusy]);

  return (
    <PageView<ChapterPage, ChapterPageMessage>
      page={page}
      script="book"
      html={html}
      title={t('book.title')}
      onReady={() => setLoads((count) => count + 1)}
      onMessage={onAction}
    />
  );
}

/** Each block has a name of its own, also where the server gave two the same or none. */
function idsOf(blocks: BookBlock[]): string[] {
  const taken = new Set<string>();
  return blocks.map(({ id }, index) => {
    const own = id && !taken.has(id) ? id : `${id}/${index}`;
    taken.add(own);
    return own;
  });
}
