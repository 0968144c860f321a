import { FONTS } from '@/lib/fonts';

interface PageLook {
  /** The theme's colours by the names of the style sheet. */
  colors: Record<string, string>;
  /** The base of all sizes, in pixels. */
  size: number;
  language: string;
  /** How far the reader can zoom in. */
  zoom?: number;
}

/** What the style sheets take from the app, by the names of their variables. */
export function pageVariables({
  colors,
  size,
}: Pick<PageLook, 'colors' | 'size'>): [string, string | undefined][] {
  return [
    ['--bg', colors.background],
    ['--text', colors.text],
    ['--text2', colors.textSecondary],
    ['--textMuted', colors.textMuted],
    ['--primary', colors.primary],
    ['--border', colors.border],
    ['--borderStrong', colors.borderStrong],
    ['--surfaceLight', colors.surfaceLight],
    ['--size', `${size}px`],
    ['--fonts', FONTS],
  ];
}

/** A page with the styles that `src/pages/NAME/script.ts` names. */
export function buildPage(name: string, { language, zoom = 1, ...look }: PageLook, body: string): string {
  const style = pageVariables(look)
    .map(([name, value]) => `${name}:${value}`)
    .join(';');
  return `<!doctype html>
<html lang="${language}" style="${style}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=${zoom},user-scalable=${zoom > 1 ? 'yes' : 'no'}">
<link rel="stylesheet" href="vendor/${name}.css">
<link rel="stylesheet" href="vendor/katex.min.css">
</head>
<body>${body}</body>
</html>`;
}
