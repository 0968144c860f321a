import { diagramLook, letters } from './diagramLook';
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

let drawn = 0;

export async function drawDiagram(place: HTMLElement) {
  await loadRenderer('mermaid.min.js');
  if (place.classList.contains('rendered')) return;
  place.classList.add('rendered');
  const source = decodeURIComponent(place.dataset.mermaidSrc ?? '');
  // Old web views can't run it.
  const { mermaid } = window;
  try {
    mermaid!.initialize(diagramLook(source, place.clientWidth));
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
