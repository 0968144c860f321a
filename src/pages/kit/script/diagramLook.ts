/** The letters of a diagram, and the smallest that a wide one may shrink to, in pixels. */
export const letters = { size: 16, least: 11 };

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

/** How wide the names below a chart's bars are side by side, with a Chinese character as wide as two others. */
function widthOfNames(source: string) {
  const names = /x-axis[^[\n]{0,99}\[([^\]\n]*)/.exec(source)?.[1] ?? '';
  return names.replace(/[^\0-\u02ff]/g, '__').length * 7.5;
}

/** The page's colours, and a size that suits the diagram and the room there is. */
export function diagramLook(source: string, room: number) {
  const page = getComputedStyle(document.documentElement);
  const color = (name: string) => page.getPropertyValue(name).trim();
  const ground = color('--bg') || '#fff';
  const box = color('--surfaceLight');
  const text = color('--text');
  const line = color('--text2');
  return {
    startOnLoad: false,
    suppressErrorRendering: true,
    securityLevel: 'strict',
    theme: 'base',
    fontFamily: getComputedStyle(document.body).fontFamily,
    themeVariables: {
      background: ground,
      primaryColor: box,
      primaryTextColor: text,
      primaryBorderColor: color('--primary'),
      lineColor: line,
      textColor: text,
      // Left out, these are worked out in a way that only new web views understand.
      secondaryColor: box,
      tertiaryColor: box,
      tertiaryBorderColor: line,
      sectionBkgColor: box,
      nodeTextColor: text,
      titleColor: text,
      flowchartEdgeLabelColor: text,
      stateEdgeLabelColor: text,
      erEdgeLabelColor: text,
      ...Object.fromEntries([2, 3, 4].map((quarter) => [`quadrant${quarter}Fill`, box])),
      ...Object.fromEntries([2, 3, 4].map((quarter) => [`quadrant${quarter}TextFill`, text])),
      ...Object.assign({}, ...series.map(seriesColors)),
      pieStrokeColor: ground,
      pieOuterStrokeColor: ground,
      xyChart: { plotColorPalette: series.join() },
    },
    quadrantChart: { chartWidth: Math.min(room, 500), chartHeight: Math.min(room, 500) },
    xyChart: {
      width: Math.min(Math.max(room, 90 + widthOfNames(source)), 700),
      height: Math.min(room, 500),
    },
    // Its days need room for their names.
    gantt: { useWidth: 1000 },
    // It is measured among the page's styles, which must not change its letters.
    themeCSS: `g{display:inline;font-size:${letters.size}px;font-weight:400;line-height:1.5}`,
  };
}
