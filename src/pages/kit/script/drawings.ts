import JSON5 from 'json5';

import '@/pages/kit/drawings.css';

/** Loads a renderer of `assets/vendor` when it is first needed. After a failure the next need tries again. */
const renderers = new Map<string, Promise<void>>();

function load(file: string): Promise<void> {
  const known = renderers.get(file);
  if (known) return known;
  const loading = new Promise<void>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = `vendor/${file}`;
    script.onload = () => resolve();
    script.onerror = () => {
      renderers.delete(file);
      script.remove();
      reject(new Error(`${file} could not be loaded`));
    };
    document.head.append(script);
  });
  renderers.set(file, loading);
  return loading;
}

interface DiagramRenderer {
  initialize(options: object): void;
  render(id: string, source: string): Promise<{ svg: string }>;
}

declare global {
  interface Window {
    mermaid?: DiagramRenderer;
    Chart?: new (canvas: HTMLCanvasElement, settings: unknown) => unknown;
  }
}

/** Draws every diagram and chart that is not drawn yet. */
export function drawAll(root: Element) {
  if (root.querySelector(pendingDiagram)) void drawDiagrams(root).catch(() => {});
  if (root.querySelector(pendingChart)) void drawCharts(root).catch(() => {});
}

const pendingDiagram = '.mermaid-container:not(.rendered)';
const pendingChart = '[data-chart]';
let drawn = 0;

async function drawDiagrams(root: Element) {
  await load('mermaid.min.js');
  // Old web views can't run it.
  const { mermaid } = window;
  mermaid?.initialize({ startOnLoad: false, securityLevel: 'strict', theme: 'neutral' });
  for (const place of root.querySelectorAll<HTMLElement>(pendingDiagram)) {
    place.classList.add('rendered');
    const source = decodeURIComponent(place.dataset.mermaidSrc ?? '');
    try {
      drawn += 1;
      place.innerHTML = (await mermaid!.render(`diagram-${drawn}`, source)).svg;
    } catch {
      // A reader can still make something of the source.
      place.textContent = source;
      place.classList.add('failed');
    }
  }
}

/**
 * Models write JSON loosely. It is read as data, and nothing in it ever runs, so functions are left out. The screen
 * alone tells how fine a chart is, since one too fine exhausts a phone.
 */
function readSettings(text: string): object {
  const isFunction = (value: unknown) =>
    typeof value === 'string' && /^\s*(function\b|\([\w\s,]*\)\s*=>)/.test(value);
  const settings = JSON5.parse(text, (name, value) =>
    isFunction(value) || name === 'devicePixelRatio' ? undefined : value,
  );
  if (!settings?.data?.datasets?.length) throw new Error('no data');
  return settings;
}

async function drawCharts(root: Element) {
  await load('chart.umd.min.js');
  const { Chart } = window;
  if (!Chart) return;
  for (const canvas of root.querySelectorAll<HTMLCanvasElement>(pendingChart)) {
    const settings = canvas.dataset.chart ?? '';
    canvas.removeAttribute('data-chart');
    try {
      new Chart(canvas, readSettings(settings));
    } catch (error) {
      const note = document.createElement('p');
      note.className = 'chart-error';
      note.textContent = `${canvas.dataset.failure} ${error instanceof Error ? error.message : error}`;
      canvas.replaceWith(note);
    }
  }
}
