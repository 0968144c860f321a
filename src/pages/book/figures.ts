import type { Translate } from '@/i18n';
import { fileUrl, list, oneOf, record, text, type Json } from '@/lib/http';
import { drawing, type DrawingKind } from '@/pages/kit/drawing';
import { markup, type Markup } from '@/pages/kit/markup';
import { film, withAiBadge } from '@/pages/kit/parts';

import { note, rich } from './parts';

/** Classes that drawings can count on: `figures.css` says what they look like. It looks for the colours in front. */
const offered =
  'c-gray c-blue c-teal c-coral c-pink c-purple c-green c-amber c-red t th ts box arr leader'.split(' ');

const kinds: readonly DrawingKind[] = ['svg', 'chartjs', 'mermaid', 'html'];
const kindsByLanguage = new Map<string, DrawingKind>([
  ['mermaid', 'mermaid'],
  ['javascript', 'chartjs'],
  ['js', 'chartjs'],
  ['html', 'html'],
]);

const lower = (value: unknown) => text(value).toLowerCase();

export function figure({ code, render_type, description }: Json, t: Translate): Markup {
  const { content, language } = record(code);
  const source = text(content);
  if (!source.trim()) return note(t('book.figure_empty'));
  const kind = oneOf(lower(render_type), kinds, kindsByLanguage.get(lower(language)) ?? 'svg');
  const caption = text(description);
  return withAiBadge(
    markup`<figure>${drawn(kind, source, t)}${caption && markup`<figcaption>${caption}</figcaption>`}</figure>`,
    t,
  );
}

function drawn(kind: DrawingKind, source: string, t: Translate): Markup {
  if (kind === 'mermaid') return diagram(source, t);
  const picture = drawing(kind, source, t, offered);
  return String(picture)
    ? markup`<div class="drawing-body">${picture}</div>`
    : note(t('book.generation_failed'));
}

const diagram = (source: string, t: Translate): Markup =>
  markup`<div class="drawing-body" data-failure="${t('book.render_error')}" data-unsupported="${t('book.diagram_not_available')}\n${t('book.device_not_support')}">${drawing('mermaid', source, t)}</div>`;

export function conceptGraph({ code }: Json, t: Translate): Markup {
  const source = text(record(code).content).trim();
  return diagram(source || `graph TD\n  empty["${t('book.no_concepts')}"]`, t);
}

/** Code, unless it is the source of a diagram, or of a film that stands elsewhere in the chapter. */
export function codeBlock({ language, code, explanation }: Json, t: Translate): Markup | null {
  const name = lower(language);
  if (name === 'python' || name === 'py') return null;
  const source = text(code);
  if (name === 'mermaid') return source.trim() ? diagram(source, t) : note(t('book.empty_diagram'));
  return markup`<div class="code content">${name && markup`<p class="label">${name}</p>`}<pre><code>${source}</code></pre></div>${rich(explanation)}`;
}

/** A small page to play with. */
export function interactive({ code }: Json, t: Translate): Markup {
  const source = text(record(code).content);
  if (!source.trim()) return note(t('book.interactive_empty'));
  return markup`<div class="drawing-body">${drawing('html', source, t)}</div>`;
}

/** A film or a picture. */
export function animation({ video_url, artifacts, summary, description }: Json, t: Translate): Markup {
  const files = list(artifacts).map(record);
  const url = text(video_url) || text(files[0]?.url);
  if (!url && files.length === 0) return note(t('book.animation_empty'));
  const isFilm =
    /\.(mp4|webm)(?=$|[?#])/i.test(url) ||
    files.some(({ content_type }) => /^video\//i.test(text(content_type)));
  const caption = text(summary) || text(description);
  return withAiBadge(
    markup`<figure>${medium(url, isFilm, t)}${caption && markup`<figcaption>${caption}</figcaption>`}</figure>`,
    t,
  );
}

function medium(url: string, isFilm: boolean, t: Translate): Markup | null {
  if (!url) return isFilm ? note(t('book.video_load_failed')) : null;
  return isFilm
    ? film(fileUrl(url), t('book.video_load_failed'))
    : markup`<img class="picture" data-media="${fileUrl(url)}" alt="">`;
}
