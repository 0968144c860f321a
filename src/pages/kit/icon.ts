import { ICONS, type IconElement, type IconName } from '@/lib/icons';

import { markup, type Markup } from './markup';

/** The app's icons, for pages. They take the colour of the text around them. */
export function svgIcon(name: IconName, size = 18): Markup {
  const elements: IconElement[] = ICONS[name].e;
  return markup`<svg width="${size}" height="${size}" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-linecap="round" stroke-linejoin="round" aria-hidden="true">${elements.map(shape)}</svg>`;
}

function shape(element: IconElement): Markup {
  const fill = element.f ? 'currentColor' : 'none';
  const width = element.sw ?? 2;
  switch (element.t) {
    case 'p':
      return markup`<path d="${element.d}" fill="${fill}" stroke-width="${width}" />`;
    case 'c':
      return markup`<circle cx="${element.cx}" cy="${element.cy}" r="${element.r}" fill="${fill}" stroke-width="${width}" />`;
    case 'r':
      return markup`<rect x="${element.x}" y="${element.y}" width="${element.w}" height="${element.h}" rx="${element.rx ?? 0}" fill="${fill}" stroke-width="${width}" />`;
    case 'pl':
      return markup`<polyline points="${element.pts}" fill="${fill}" stroke-width="${width}" />`;
    case 'l':
      return markup`<line x1="${element.x1}" y1="${element.y1}" x2="${element.x2}" y2="${element.y2}" stroke-width="${width}" />`;
  }
}
