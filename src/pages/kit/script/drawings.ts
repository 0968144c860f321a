import '@/pages/kit/drawings.css';

import { drawDiagram } from './diagrams';
import { openSmallPages } from './frames';
import { whenNear } from './nearby';
import { errorNote, reasonOf } from './note';
import { loadRenderer } from './renderers';
import { readSettings } from './settings';

declare global {
  interface Window {
    Chart?: {
      new (canvas: HTMLCanvasElement, settings: unknown): unknown;
      defaults: { aspectRatio?: number };
    };
  }
}

/** Draws diagrams and charts that are not drawn yet, and opens small pages, each when the reader comes near it. */
export function drawAll(root: Element) {
  for (const place of root.querySelectorAll<HTMLElement>('.mermaid-container:not(.rendered)')) {
    whenNear(place, () => void drawDiagram(place).catch(() => {}));
  }
  for (const canvas of root.querySelectorAll<HTMLCanvasElement>('[data-chart]')) {
    whenNear(canvas, () => void drawChart(canvas).catch(() => {}));
  }
  openSmallPages(root);
}

async function drawChart(canvas: HTMLCanvasElement) {
  await loadRenderer('chart.umd.min.js');
  const { Chart } = window;
  const settings = canvas.dataset.chart;
  if (!Chart || settings === undefined) return;
  canvas.removeAttribute('data-chart');
  try {
    // On a phone, titles and names would leave no room for what is drawn.
    Chart.defaults.aspectRatio = document.body.clientWidth < 500 ? 1.4 : 2;
    new Chart(canvas, readSettings(settings));
  } catch (error) {
    canvas.replaceWith(errorNote(`${canvas.dataset.failure} ${reasonOf(error)}`));
  }
}
