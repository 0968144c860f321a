import type { Translate } from '@/i18n';
import { cleanSvg, diagramContainer } from '@/lib/markup';

import { markup, Markup } from './markup';
import { smallPage } from './smallPage';

export type DrawingKind = 'mermaid' | 'chartjs' | 'svg' | 'html';

/**
 * What a source draws: a diagram, a chart, a picture or a small page. The page's script brings it to life. A picture
 * takes colours from the page by the `offered` classes.
 */
export function drawing(kind: DrawingKind, text: string, t: Translate, offered?: readonly string[]): Markup {
  const source = fenced.exec(text)?.[2] ?? text;
  switch (kind) {
    case 'mermaid':
      return new Markup(diagramContainer(source, 'mermaid') ?? '');
    case 'chartjs':
      return markup`<canvas data-chart="${source}" data-failure="${t('chat.chart_error')}"></canvas>`;
    case 'svg':
      return new Markup(cleanSvg(pictureIn(source), undefined, offered));
    case 'html':
      // Its scripts run, but reach neither this page nor the app.
      return markup`<iframe title="${t('chat.interactive_label')}" sandbox="allow-scripts" data-page="${smallPage(source)}" data-failure="${t('chat.interactive_stopped')}"></iframe>`;
  }
}

/** Models put a fence around what they draw, as in Markdown, and sometimes words before it. */
const fenced = /^(?:[^<{]*?\n)?[ \t]*(`{3,}|~{3,})[^\n]*\n([^]*?)(?:\n[ \t]*\1|$)/;

/** Before the picture there may be comments, a type or other elements. */
function pictureIn(source: string) {
  for (const { 0: text, index } of source.matchAll(/<!--[^]*?(?:-->|$)|<svg(?=[\s/>])/gi)) {
    if (!text.startsWith('<!')) return source.slice(index);
  }
  return '';
}
