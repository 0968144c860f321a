import type { Translate } from '@/i18n';
import type { MathAnimatorResult, VisualizeResult } from '@/lib/chat';
import { fileUrl } from '@/lib/http';
import { image, rich } from '@/pages/chat/parts';
import { drawing } from '@/pages/kit/drawing';
import { svgIcon } from '@/pages/kit/icon';
import { markup, type Markup } from '@/pages/kit/markup';
import { film, withAiBadge } from '@/pages/kit/parts';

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
    markup`<section class="card drawing">${text}<div class="drawing-body">${drawing(kind, code.content, t)}</div><div class="drawing-bar">${showCode}${copyCode}<span>${[name, type].filter(Boolean).join(' · ')}</span></div><pre class="drawing-code" data-language="${code.language}" hidden><code>${code.content}</code></pre></section>`,
    t,
    'card',
  );
}

const kinds = {
  mermaid: { name: 'Mermaid', label: 'chat.diagram_label' },
  chartjs: { name: 'Chart.js', label: 'chat.chart_label' },
  svg: { name: 'SVG', label: null },
  html: { name: 'HTML', label: 'chat.interactive_label' },
} as const;

/** Pictures and films that explain a formula. */
export const animationCard = ({ response, code, artifacts }: MathAnimatorResult, t: Translate): Markup =>
  withAiBadge(
    markup`<section class="card"><h4>${t('chat.math_animation')}</h4>${response && markup`<div class="content">${rich(response)}</div>`}${artifacts.map(
      ({ type, url }) =>
        url !== '' && (type === 'image' ? image(fileUrl(url), t) : type === 'video' && film(fileUrl(url))),
    )}${
      code.content &&
      markup`<details class="cap-code"><summary>${t('chat.view_code')}</summary><pre><code>${code.content}</code></pre></details>`
    }</section>`,
    t,
    'card',
  );
