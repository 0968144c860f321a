/*
 * Runs drawings through `cleanSvg`, directly or within Markdown, and compares what is left of
 * them. The names in the result depend on a digest of the source, so tests that compare whole
 * drawings first read the root's class and use it to line up actual and expected markup. Further
 * cases cover formulas in labels, blank lines inside a drawing and the limit on what may be
 * painted.
 */
import { cleanSvg, markdownToHtml } from '@/lib/markup';

test('a drawing keeps its looks, links and movements to itself', () => {
  const svg = `<svg viewBox="0 0 9 9" class="chart"><style>
    /* Colours */ .bar, rect > .a { fill: url(#sky); position: fixed } svg { background: #fff }
    #b { animation: turn 2s } @keyframes turn { to { transform: rotate(9deg) } }
    @import url(x.css); @font-face { src: url(x) } p ~ p { fill: red } a { fill: url(//x.y) }
  </style><linearGradient id="sky"/><use href="#b" class="bar" style="animation: 2s ease-in turn"/><a href="javascript:x"><text>&lt;</text></a></svg>`;
  // The pattern has no closing quote because the root also carries `OWN-chart`; `\S+` stops at the
  // blank between the two.
  const [, own = ''] = /class="(\S+)/.exec(cleanSvg(svg)) ?? [];
  // Most selectors come out twice, once for what stands in the drawing and once for its root. `p ~
  // p` gets just the first form, and rules left without a declaration vanish.
  const expected = `<svg viewbox="0 0 9 9" class="OWN OWN-chart"><style>
    .OWN .OWN-bar,.OWN.OWN-bar,.OWN rect > .OWN-a,rect.OWN > .OWN-a{fill:url(#OWN-sky)}
    .OWN svg,svg.OWN{background:#fff}
    .OWN #OWN-b,.OWN#OWN-b{animation:OWN-turn 2s}
    @keyframes OWN-turn{to{transform:rotate(9deg)}}
    .OWN p ~ p{fill:red}
  </style><lineargradient id="OWN-sky"></lineargradient><use href="#OWN-b" class="OWN-bar" style="animation:2s ease-in OWN-turn"></use><a><text>&lt;</text></a></svg>`;
  // The sheet is written as escaped text, hence `&gt;`.
  expect(cleanSvg(svg)).toBe(
    expected.replace(/\n\s*/g, '').replaceAll(' > ', ' &gt; ').replaceAll('OWN', own),
  );
  expect(cleanSvg(svg)).toBe(cleanSvg(svg));
  expect(cleanSvg(svg.replace('9 9', '8 8'))).not.toContain(own);
});

test('formulas in labels are plain text', () => {
  const html = markdownToHtml('<svg><text>$\\angle A=90^\\circ$</text><circle r="$1$"/></svg>');
  expect(html).toMatch(/<text>∠ A=90°<\/text><circle r="\$1\$"><\/circle><\/svg>/);
});

test('no line ends a drawing, wherever it stands', () => {
  const svg = '<svg width="9">\n<style>x{x:1}</style>\n\n<g/>\n\n</svg>';
  for (const text of [`a\n\n${svg}\n\nb`, `a\n${svg}\nb`]) {
    // Paragraph tags and blanks go, so that one pattern fits both the drawing on its own and the
    // one amid a paragraph.
    const html = markdownToHtml(text).replace(/<\/?p>|\s/g, '');
    expect(html).toMatch(/^a<svg[^>]*><style>.*<\/style><g><\/g><\/svg>b$/);
  }
});

test('a drawing that would be painted millions of times is none', () => {
  // Nine levels with ten references each multiply: from `a0` alone, `a8` is reached 10^8 times.
  const nest = (write: (index: number) => string) =>
    cleanSvg(`<svg>${Array.from({ length: 9 }, (_, index) => write(index)).join('')}</svg>`);
  const ten = (element: string) => element.repeat(10);
  expect(nest((i) => `<g id="a${i}">${ten(`<use href="#a${i + 1}"/>`)}</g>`)).toBe('');
  expect(nest((i) => `<mask id="a${i}">${ten(`<rect mask="url(#a${i + 1})"/>`)}</mask>`)).toBe('');
  // Here the reference stands in a style sheet, so the count has to match classes with rules as
  // well.
  const sheet = (i: number) => `<style>.a${i}{mask:url(#a${i})}</style>`;
  expect(nest((i) => `${sheet(i)}<mask id="a${i}">${ten(`<g class="a${i + 1}"/>`)}</mask>`)).toBe('');
  expect(nest((i) => `<g id="a${i}">${ten('<use href="#dot"/>')}</g>`)).toContain('<use');
  // 300 elements are far below the limit of 20,000, so a filter has to count for much more than
  // one.
  expect(cleanSvg(`<svg>${'<rect style="filter:blur(9px)"/>'.repeat(300)}</svg>`)).toBe('');
  // The marker is painted at the points of the path: 9000 points make 90,000 circles, 900 make
  // 9,000.
  const plot = (points: number) =>
    `<svg><marker id="m">${ten('<circle/>')}</marker><path marker-mid="url(#m)" d="${'L1 2'.repeat(points)}"/></svg>`;
  expect(cleanSvg(plot(9000))).toBe('');
  expect(cleanSvg(plot(900))).toContain('<path');
});

// In the last row the quoted bracket costs the whole first rule, including its harmless `*`, while
// the second rule stays.
test.each([
  ['<rect fill="url( //a.b)"/>', '<rect></rect>'],
  ['<rect fill="\\75rl(//a.b)" mask="url( \'#a\' )"/>', '<rect mask="url(#OWN-a)"></rect>'],
  ['<rect style="fill:image-set(\'a\' 1x);x:1"/>', '<rect style="x:1"></rect>'],
  ['<style>+a,~a,a~b{x:1}</style>', '<style>.OWN a~b{x:1}</style>'],
  [
    '<style>a[b="("],*{x:1}c[d="e f"]{x:2}</style>',
    '<style>.OWN c[d=&quot;e f&quot;],c.OWN[d=&quot;e f&quot;]{x:2}</style>',
  ],
])('%s reaches nothing outside of its drawing', (inside, cleaned) => {
  const svg = cleanSvg(`<svg>${inside}</svg>`);
  const [, own = ''] = /class="(\S+)"/.exec(svg) ?? [];
  expect(svg.replaceAll(own, 'OWN')).toBe(`<svg class="OWN">${cleaned}</svg>`);
});

test.each([
  ['  <SVG><rect onload="x"/></SVG>', /^<svg class="\S+"><rect><\/rect><\/svg>$/],
  ['<?xml version="1.0"?><!-- a --><svg/>', /^<svg class="\S+"><\/svg>$/],
  [
    '<svg><a><set attributeName="href" to="x"/><animate attributeName="href" to="x"/></a></svg>',
    /"><a><\/a><\/svg>$/,
  ],
  [
    '<svg><image href="data:image/png;base64,AA"/><image href="data:text/html,x"/></svg>',
    /<image href="data:image\/png;base64,AA"><\/image><image><\/image>/,
  ],
  ['<svg width="800px" height="30.5"/>', / viewbox="0 0 800 30.5"/],
  ['<!-- a --><svg/>', /^$/],
  ['A circle', /^$/],
])('cleans %j', (text, svg) => {
  expect(cleanSvg(text)).toMatch(svg);
});
