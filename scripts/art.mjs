// Paints the app's pictures from assets/mark.svg: `node scripts/art.mjs` after changing it.
import { chromium } from '@playwright/test';
import { readFileSync } from 'node:fs';

import { findChromium } from './chromium.mjs';

/**
 * Custom properties are inherited by the drawing inside the styled element, so an SVG that reads
 * them takes its colours from here.
 */
const white = '--peak: #FFFFFF; --foot: #C4D7FB';
const onBlue = `${white}; background: #4A7DE0`;

/**
 * `mark` scales the drawing, not the picture: 0.66 of 1024 leaves it about 676 pixels, while 1.25
 * makes it overflow and be cropped.
 */
const pictures = {
  'icon.png': { size: 1024, mark: 1, style: onBlue },
  // Launchers cut the outer third away.
  'icon-foreground.png': { size: 1024, mark: 0.66, style: white },
  'splash.png': { size: 800, mark: 1, style: 'background: #F0F7FF' },
  'favicon.png': { size: 96, mark: 1.25, style: `${onBlue}; border-radius: 22%` },
};

const assets = new URL('../assets/', import.meta.url);
/**
 * Put into the page as markup, since styles of the page would not reach into an image file.
 */
const svg = readFileSync(new URL('mark.svg', assets), 'utf8');
const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();
for (const [file, { size, mark, style }] of Object.entries(pictures)) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<!doctype html>
    <style>
      body { margin: 0 }
      div { height: 100vh; overflow: hidden }
      svg { transform: scale(${mark}) }
    </style>
    <div style="${style}">${svg}</div>`);
  // Keeps unpainted parts transparent, such as the favicon's rounded corners.
  await page.screenshot({ path: new URL(file, assets).pathname, omitBackground: true });
}
await browser.close();
