import '@/pages/kit/drawings.css';

import { openSmallPages } from './frames';
import { whenNear } from './nearby';
import { errorNote } from './note';
import { readSettings } from './settings';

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

let drawn = 0;

async function drawDiagram(place: HTMLElement) {
  await load('mermaid.min.js');
  if (place.classList.contains('rendered')) return;
  place.classList.add('rendered');
  const source = decodeURIComponent(place.dataset.mermaidSrc ?? '');
  // Old web views can't run it.
  const { mermaid } = window;
  try {
    drawn += 1;
    mermaid!.initialize(diagramLook());
    const { svg } = await mermaid!.render(`diagram-${drawn}`, source);
    // A diagram names its own classes. In there, neither the page's styles nor its script can take them for theirs.
    place.attachShadow({ mode: 'open' }).innerHTML = `<style>svg{max-width:100%;height:auto}</style>${svg}`;
  } catch (error) {
    // A reader can still make something of the source.
    place.textContent = source;
    place.classList.add('failed');
    const { failure, unsupported } = place.parentElement?.dataset ?? {};
    if (failure) place.before(errorNote(mermaid ? `${failure} ${reason(error)}` : (unsupported ?? '')));
  }
}

/** The page's colours. */
function diagramLook() {
  const page = getComputedStyle(document.documentElement);
  const color = (name: string) => page.getPropertyValue(name).trim();
  return {
    startOnLoad: false,
    suppressErrorRendering: true,
    securityLevel: 'strict',
    theme: 'base',
    fontFamily: getComputedStyle(document.body).fontFamily,
    themeVariables: {
      background: color('--bg'),
      primaryColor: color('--surfaceLight'),
      primaryTextColor: color('--text'),
      primaryBorderColor: color('--primary'),
      lineColor: color('--text2'),
      textColor: color('--text'),
    },
    // It is measured among the page's styles, which must not change its letters.
    themeCSS: 'g{display:inline;font-size:16px;font-weight:400;line-height:1.5}',
  };
}

async function drawChart(canvas: HTMLCanvasElement) {
  await load('chart.umd.min.js');
  const { Chart } = window;
  const settings = canvas.dataset.chart;
  if (!Chart || settings === undefined) return;
  canvas.removeAttribute('data-chart');
  try {
    new Chart(canvas, readSettings(settings));
  } catch (error) {
    canvas.replaceWith(errorNote(`${canvas.dataset.failure} ${reason(error)}`));
  }
}

const reason = (error: unknown) => (error instanceof Error ? error.message : String(error));
