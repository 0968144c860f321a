import { findQuote } from './script/find';
import { isHtml, unitHtml } from './unit';

test.each([
  ['<h1>Title</h1>\n<p>Of $a<b$</p>', true],
  ['<!doctype html><html><body><p>One<p>Two</body></html>', true],
  ['So $a<b$ and $c>d$', false],
  ['<b>Note</b> one\n\n| a<br>b | c |', false],
  ['<img src="https://a.b/c.png">', false],
  ['<div align="center">Logo</div>\n\n# Title', false],
])('%j is HTML: %s', (text, expected) => {
  expect(isHtml(text)).toBe(expected);
});

test.each([
  ['See [p12], [P.3-5], [p. 3,3] and [pp. 4] [p]', 'See p.12, p.3-5, p.3 and [pp. 4] [p]'],
  ['<p title="[p1]">[p2]</p>', 'p.2'],
  ['`pages[p1]`', 'pages[p1]'],
  ['[see [p1]](https://a.b)', 'see [p1]'],
])('references to pages in %j are links', (text, words) => {
  const html = unitHtml(text);
  expect(html.replace(/<[^>]*>/g, '').trim()).toBe(words);
  const links = html.match(/<a class="qv-cite"[^>]*data-locator="\d+">/g) ?? [];
  expect(links).toHaveLength(words.match(/p\.\d/g)?.length ?? 0);
});

test('other people’s texts bring no scripts, and formulas of web pages show', () => {
  const html = unitHtml('<p onclick="x()">a<script>x()</script><math><mi>x</mi></math></p>');
  expect(html).not.toMatch(/onclick|script/);
  expect(html).toContain('class="katex"');
  expect(unitHtml('<svg><style>[p3]{fill:red}</style></svg>')).not.toContain('<a');
});

test.each([
  [{ quote: 'light' }, 0],
  [{ quote: 'light', prefix: 'the', suffix: 'falls' }, 9],
  [{ quote: 'light', prefix: 'falls' }, 19],
  [{ quote: 'dark' }, -1],
  [{ quote: '' }, -1],
])('of equal passages, %j is the one at %i', (wanted, place) => {
  expect(findQuote('light.thelightfallslight', wanted)).toBe(place);
});
