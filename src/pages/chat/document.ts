import { FONTS } from '@/lib/fonts';

interface Look {
  /** The theme's colours by the names of the style sheet. */
  colors: Record<string, string>;
  /** The base of all sizes, in pixels. */
  size: number;
  language: string;
}

/** The empty page of a conversation. */
export function buildSessionChatHtml({ colors, size, language }: Look): string {
  const variables = [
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
  const style = variables.map(([name, value]) => `${name}:${value}`).join(';');
  return `<!doctype html>
<html lang="${language}" style="${style}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1,user-scalable=no">
<link rel="stylesheet" href="vendor/chat.css">
<link rel="stylesheet" href="vendor/katex.min.css">
</head>
<body><main id="messages"></main><div id="stream"></div></body>
</html>`;
}
