import { FONTS } from '@/lib/fonts';

interface DocumentStyle {
  language: string;
  primary: string;
  text: string;
  textSecondary: string;
  isDark: boolean;
}

/** A whole page around a fragment, for help and legal texts. */
export function buildDocumentHtml(
  body: string,
  { language, primary, text, textSecondary, isDark }: DocumentStyle,
): string {
  const tint = (onDark: number, onLight: number) =>
    isDark ? `rgba(255,255,255,${onDark})` : `rgba(0,0,0,${onLight})`;
  return `<!DOCTYPE html>
<html lang="${language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<link rel="stylesheet" href="vendor/katex.min.css">
<link rel="stylesheet" href="vendor/document.css">
<style>
* { margin: 0; padding: 0; box-sizing: border-box; }
body { font-family: ${FONTS}; font-size: 15px; line-height: 1.8; color: ${textSecondary}; background: transparent; overflow-wrap: break-word; }
h1, h2, h3, h4, h5, h6 { color: ${text}; font-weight: 600; line-height: 1.4; margin: 20px 0 12px; }
h1 { font-size: 22px; }
h2 { font-size: 19px; }
h3 { font-size: 17px; }
h4 { font-size: 16px; }
h5, h6 { font-size: 15px; }
p, ul, ol { margin: 10px 0; }
ul, ol { padding-left: 22px; }
li { margin: 4px 0; }
a { color: ${primary}; text-decoration: none; }
strong, b { color: ${text}; }
code { font-family: ui-monospace, Menlo, Consolas, monospace; font-size: 13px; background: ${tint(0.08, 0.05)}; border-radius: 4px; padding: 2px 5px; }
pre { background: ${tint(0.06, 0.04)}; border-radius: 10px; padding: 12px; margin: 10px 0; overflow-x: auto; }
pre code { line-height: 1.6; background: none; padding: 0; }
blockquote { border-left: 3px solid ${primary}; color: ${textSecondary}; background: ${tint(0.03, 0.02)}; padding: 4px 12px; margin: 10px 0; }
table { width: 100%; border-collapse: collapse; font-size: 14px; margin: 10px 0; }
th, td { border: 1px solid ${tint(0.12, 0.1)}; padding: 6px 8px; text-align: left; }
th { color: ${text}; font-weight: 600; background: ${tint(0.06, 0.04)}; }
hr { border: 0; border-top: 1px solid ${tint(0.1, 0.08)}; margin: 20px 0; }
img { max-width: 100%; border-radius: 8px; }
</style>
</head>
<body>${body}</body>
</html>`;
}
