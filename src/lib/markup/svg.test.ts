import { cleanSvg } from '@/lib/markup';

test('a drawing keeps its looks, links and movements to itself', () => {
  const svg = `<svg viewBox="0 0 9 9" class="chart"><style>
    /* Colours */ .bar, rect > .a { fill: url(#sky); position: fixed } svg { background: #fff }
    #b { animation: turn 2s } @keyframes turn { to { transform: rotate(9deg) } }
    @import url(x.css); @font-face { src: url(x) } p ~ p { fill: red } a { fill: url(//x.y) }
  </style><linearGradient id="sky"/><use href="#b" class="bar" style="animation: 2s ease-in turn"/><a href="javascript:x"><text>&lt;</text></a></svg>`;
  const [, own = ''] = /class="(\S+)/.exec(cleanSvg(svg)) ?? [];
  const expected = `<svg viewbox="0 0 9 9" class="OWN OWN-chart"><style>
    .OWN .OWN-bar,.OWN.OWN-bar,.OWN rect > .OWN-a,rect.OWN > .OWN-a{fill:url(#OWN-sky)}
    .OWN svg,svg.OWN{background:#fff}
    .OWN #OWN-b,.OWN#OWN-b{animation:OWN-turn 2s}
    @keyframes OWN-turn{to{transform:rotate(9deg)}}
    .OWN p ~ p{fill:red}
  </style><lineargradient id="OWN-sky"></lineargradient><use href="#OWN-b" class="OWN-bar" style="animation:2s ease-in OWN-turn"></use><a><text>&lt;</text></a></svg>`;
  expect(cleanSvg(svg)).toBe(
    expected.replace(/\n\s*/g, '').replaceAll(' > ', ' &gt; ').replaceAll('OWN', own),
  );
  expect(cleanSvg(svg)).toBe(cleanSvg(svg));
  expect(cleanSvg(svg.replace('9 9', '8 8'))).not.toContain(own);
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
