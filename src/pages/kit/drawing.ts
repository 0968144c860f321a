import type { Translate } from '@/i18n';
import { cleanSvg, diagramContainer } from '@/lib/markup';

import { markup, Markup } from './markup';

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

/** A page of its own, also where the model wrote only what stands in one. */
const smallPage = (source: string) =>
  `<!doctype html><base href="about:srcdoc"><script>{${frameScript}}</script>${source.replace(/^\s*<!doctype[^>]*>/i, '')}`;

/**
 * Links to places in such a page work. The others do nothing, since it may not lead anywhere else. Its frame gets as
 * high as its content. What grows right after the frame may only follow it, and would do so without end.
 */
const frameScript = `
addEventListener('click', (event) => {
  if (event.target.closest('a:not([href^="#"])')) event.preventDefault();
});
let told = 0;
let excess = 0;
let frame = innerHeight;
let resizedAt = -Infinity;
let followed = 0;
let timer;
const look = () => {
  // The event comes later than what it changes.
  if (innerHeight !== frame) resizedAt = performance.now();
  frame = innerHeight;
};
addEventListener('resize', look);
addEventListener('DOMContentLoaded', () => {
  const { documentElement: page, body } = document;
  const measure = () => Math.ceil(Math.max(page.getBoundingClientRect().height, body.scrollHeight));
  const tell = () => {
    told = measure();
    excess = told - innerHeight;
    parent.postMessage({ type: 'iframe-resize', height: told }, '*');
  };
  const observer = new ResizeObserver(() => {
    look();
    clearTimeout(timer);
    const height = measure();
    const rest = resizedAt + 200 - performance.now();
    if (rest <= 0) followed = 0;
    if (height < told || (height > told && rest <= 0)) tell();
    else if (height > told && followed < 3) {
      timer = setTimeout(() => {
        // What still exceeds the frame by as much as before is made by it.
        followed += measure() - innerHeight === excess ? 3 : 1;
        tell();
      }, rest);
    }
  });
  observer.observe(page);
  observer.observe(body);
});
`;
