import { readingsOf } from './labels';
import { errorNote, reasonOf } from './note';
import { loadRenderer } from './renderers';

interface DiagramRenderer {
  initialize(options: object): void;
  render(id: string, source: string, options: { availableWidth: number }): Promise<{ svg: string }>;
}

declare global {
  interface Window {
    mermaid?: DiagramRenderer;
  }
}

/** The letters of a diagram, and the smallest that a wide one may shrink to, in pixels. */
const letters = { size: 16, least: 11 };

let drawn = 0;

export async function drawDiagram(place: HTMLElement) {
  await loadRenderer('mermaid.min.js');
  if (place.classList.contains('rendered')) return;
  place.classList.add('rendered');
  const source = decodeURIComponent(place.dataset.mermaidSrc ?? '');
  // Old web views can't run it.
  const { mermaid } = window;
  try {
    mermaid!.initialize(diagramLook(place.clientWidth));
    const [first = source, second] = readingsOf(source);
    const { svg } = await draw(place, first).catch((error: unknown) => {
      if (second === undefined) throw error;
      return draw(place, second);
    });
    // A diagram names its own classes. In there, neither the page's styles nor its script can take them for theirs.
    const tree = place.attachShadow({ mode: 'open' });
    tree.innerHTML = `<style>svg{max-width:100%;height:auto}</style>${svg}`;
    keepReadable(tree);
  } catch (error) {
    // A reader can still make something of the source.
    place.textContent = source;
    place.classList.add('failed');
    const { failure, unsupported } = place.parentElement?.dataset ?? {};
    if (failure) place.before(errorNote(mermaid ? `${failure} ${reasonOf(error)}` : (unsupported ?? '')));
  }
}

/** A row of nodes that is wider than the page stands upright. */
function draw(place: HTMLElement, source: string) {
  drawn += 1;
  const availableWidth = (place.clientWidth * letters.size) / letters.least;
  return window.mermaid!.render(`diagram-${drawn}`, source, { availableWidth });
}

/** What would shrink too far to be read is moved sideways instead. */
function keepReadable(tree: ShadowRoot) {
  const picture = tree.querySelector('svg');
  const sizes = [...tree.querySelectorAll('text')].map((text) => parseFloat(getComputedStyle(text).fontSize));
  const width = picture?.viewBox.baseVal?.width ?? 0;
  const least = Math.min(1, letters.least / Math.min(...sizes));
  if (picture && width > 0) picture.style.minWidth = `${Math.floor(width * least)}px`;
}

/**
 * For slices, bars, lines and branches that the diagram gives no colours. Dark letters can be read on all. A twelfth
 * would also colour the line of a timeline.
 */
const series = [
  '#5b8def',
  '#f08c2e',
  '#3fb27f',
  '#e2608a',
  '#8d6fe0',
  '#2ba8b5',
  '#d9a514',
  '#7c8fa8',
  '#a3b93a',
  '#c56fc9',
  '#b98252',
];

const seriesColors = (color: string, index: number) => ({
  [`pie${index + 1}`]: color,
  [`cScale${index}`]: color,
  [`cScaleLabel${index}`]: '#111827',
  [`git${index}`]: color,
  [`gitBranchLabel${index}`]: '#111827',
});

/** The page's colours, and a size that suits it. */
function diagramLook(room: number) {
  const page = getComputedStyle(document.documentElement);
  const color = (name: string) => page.getPropertyValue(name).trim();
  const ground = color('--bg') || '#fff';
  return {
    startOnLoad: false,
    suppressErrorRendering: true,
    securityLevel: 'strict',
    theme: 'base',
    fontFamily: getComputedStyle(document.body).fontFamily,
    themeVariables: {
      background: ground,
      primaryColor: color('--surfaceLight'),
      primaryTextColor: color('--text'),
      primaryBorderColor: color('--primary'),
      lineColor: color('--text2'),
      textColor: color('--text'),
      ...Object.assign({}, ...series.map(seriesColors)),
      pieStrokeColor: ground,
      pieOuterStrokeColor: ground,
      xyChart: { plotColorPalette: series.join() },
    },
    quadrantChart: { chartWidth: Math.min(room, 500), chartHeight: Math.min(room, 500) },
    xyChart: { width: Math.min(room, 700), height: Math.min(room, 500) },
    // Its days need room for their names.
    gantt: { useWidth: 1000 },
    // It is measured among the page's styles, which must not change its letters.
    themeCSS: `g{display:inline;font-size:${letters.size}px;font-weight:400;line-height:1.5}`,
  };
}
