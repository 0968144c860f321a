import type { Translate } from '@/i18n';
import type { MathAnimatorResult, VisualizeResult } from '@/lib/chat';
import { cleanSvg, diagramContainer } from '@/lib/markup';
import { svgIcon } from '@/pages/icon';
import { markup, Markup } from '@/pages/markup';

import { fileUrl, image, rich, withAiBadge } from '@/pages/chat/parts';

/** A diagram, a chart, a picture or a small page that the tutor wrote, with its code. */
export function drawingCard(result: VisualizeResult, t: Translate): Markup {
  if ('manim' in result) return animationCard(result.manim, t);
  const { render_type: kind, response, code, analysis } = result;
  const { name, label } = kinds[kind];
  const type = String(analysis.chart_type || (label ? t(label) : ''));
  const text = response && kind !== 'svg' && markup`<div class="content">${rich(response)}</div>`;
  const showCode = markup`<button data-do="code-show" aria-expanded="false">&lt;/&gt; ${t('chat.show_code')}</button>`;
  const copyCode = markup`<button data-do="code-copy">${svgIcon('clipboard', 14)} ${t('chat.copy_code')}</button>`;
  return withAiBadge(
    markup`<section class="card drawing">${text}<div class="drawing-body">${drawingOf(kind, code.content, t)}</div><div class="drawing-bar">${showCode}${copyCode}<span>${[name, type].filter(Boolean).join(' · ')}</span></div><pre class="drawing-code" data-language="${code.language}" hidden><code>${code.content}</code></pre></section>`,
    t,
  );
}

const kinds = {
  mermaid: { name: 'Mermaid', label: 'chat.diagram_label' },
  chartjs: { name: 'Chart.js', label: 'chat.chart_label' },
  svg: { name: 'SVG', label: null },
  html: { name: 'HTML', label: 'chat.interactive_label' },
} as const;

function drawingOf(kind: keyof typeof kinds, source: string, t: Translate): Markup {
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

/** Pictures and films that explain a formula. */
export const animationCard = ({ response, code, artifacts }: MathAnimatorResult, t: Translate): Markup =>
  withAiBadge(
    markup`<section class="card"><h4>${t('chat.math_animation')}</h4>${response && markup`<div class="content">${rich(response)}</div>`}${artifacts.map(
      ({ type, url }) =>
        url !== '' &&
        (type === 'image'
          ? image(fileUrl(url), t)
          : type === 'video' &&
            markup`<video class="cap-video" data-media="${fileUrl(url)}" controls playsinline preload="metadata"></video>`),
    )}${
      code.content &&
      markup`<details class="cap-code"><summary>${t('chat.view_code')}</summary><pre><code>${code.content}</code></pre></details>`
    }</section>`,
    t,
  );
