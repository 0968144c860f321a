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
  }
}

/** Draws every diagram that is not drawn yet. */
export function drawAll(root: Element) {
  if (root.querySelector(pendingDiagram)) void drawDiagrams(root).catch(() => {});
}

const pendingDiagram = '.mermaid-container:not(.rendered)';
let drawn = 0;

async function drawDiagrams(root: Element) {
  await load('mermaid.min.js');
  const { mermaid } = window;
  if (!mermaid) return;
  mermaid.initialize({ startOnLoad: false, securityLevel: 'strict', theme: 'neutral' });
  for (const place of root.querySelectorAll<HTMLElement>(pendingDiagram)) {
    place.classList.add('rendered');
    const source = decodeURIComponent(place.dataset.mermaidSrc ?? '');
    try {
      drawn += 1;
      place.innerHTML = (await mermaid.render(`diagram-${drawn}`, source)).svg;
    } catch {
      // A reader can still make something of the source.
      place.textContent = source;
      place.classList.add('failed');
    }
  }
}
