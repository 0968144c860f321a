import type { Translate } from '@/i18n';
import { cleanSvg, diagramContainer } from '@/lib/markup';

import { markup, Markup } from './markup';

export type DrawingKind = 'mermaid' | 'chartjs' | 'svg' | 'html';

/** What a source draws: a diagram, a chart, a picture or a small page. The page's script brings it to life. */
export function drawing(kind: DrawingKind, source: string, t: Translate): Markup {
  switch (kind) {
    case 'mermaid':
      return new Markup(diagramContainer(source, 'mermaid') ?? '');
    case 'chartjs':
      return markup`<canvas data-chart="${source}" data-failure="${t('chat.chart_error')}"></canvas>`;
    case 'svg':
      return new Markup(cleanSvg(source));
    case 'html':
      // Its scripts run, but reach neither this page nor the app.
      return markup`<iframe title="${t('chat.interactive_label')}" sandbox="allow-scripts" srcdoc="${frameHead + source}" loading="lazy"></iframe>`;
  }
}

/** Links to places in such a page work. The others do nothing, since it may not lead anywhere else. */
const frameHead = `<base href="about:srcdoc"><script>addEventListener('click',(event)=>{if(event.target.closest('a:not([href^="#"])'))event.preventDefault()})</script>`;
