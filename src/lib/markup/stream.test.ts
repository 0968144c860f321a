/*
 * Replays growing texts through a stream and compares the page with a conversion of the same text
 * in one go. `openPage` applies each update to its own list of blocks, so an error in `keep` shows
 * up as different HTML. One test feeds seeded random mixtures of `scraps`; the other counts how
 * many blocks an update hands over.
 */
import { createMarkupStream, markdownToHtml } from '@/lib/markup';

/** Plays updates into a page, as the chat does, and tells what it shows. */
function openPage() {
  const stream = createMarkupStream();
  let blocks: string[] = [];
  return {
    update(text: string, ended?: boolean) {
      const { keep, blocks: next } = stream.update(text, ended);
      // `slice` would quietly accept a `keep` beyond the end, so the bound is checked by itself.
      expect(keep).toBeLessThanOrEqual(blocks.length);
      blocks = [...blocks.slice(0, keep), ...next];
      return next.length;
    },
    get html() {
      return blocks.join('');
    },
  };
}

/**
 * Many pieces open something that another one closes, so a random order leaves fences, formulas
 * and elements half written.
 */
const scraps = [
  ...[
    '# Title\n',
    'words ',
    '**bold** ',
    '中文',
    '\n',
    '\n\n',
    '\n\n',
    '\r\n',
    '\t',
    '  ',
    '\\',
    '\\n',
    '&amp;',
    '===\n',
    '---\n',
  ],
  ...[
    '- item\n',
    '* ',
    '1. one\n',
    '2. two\n',
    '   - below\n',
    '    code\n',
    '- [x] done\n',
    '> quote\n',
    '>',
  ],
  ...['```js\n', '```\n', '~~~\n', '`', '`code $a$`', '| a | b |\n', '|---|---|\n', '| 1 | $2$ |\n'],
  ...['$x^2$ ', '$', '$5 ', '$$', '$$\n', 'x+1', '\\[', '\\]', '\\(a\\)', '\\\\[4pt]', '\\ce{H2O}'],
  ['，', '____', 'a*b', '**', '\\boxed{', '}', '$20%$', '<p> ', '[a](b) ', '> $$\n'],
  ['\\begin{align}\n', '\\end{align}', '\\begin{cases}', '\\end{cases}\n'],
  ...['[foo]', '[bar][foo] ', '[foo]: https://a.com\n', '[foo]: https://b.com "ti\ntle"\n', 'https://c.com '],
  ...[
    '<div>\n',
    '</div>\n',
    '<details><summary>s</summary>\n',
    '</details>\n',
    '<b>',
    '</b>',
    '<p>',
    '<!-- ',
    '-->\n',
    '\\begin{align}\n',
    '\\end{align}',
  ],
  ...[
    '<a href="https://d.com">',
    '<script>',
    '</script>\n',
    '<pre>\n',
    '</pre>\n',
    '<svg><rect/></svg>',
    '<svg width="9">\n',
    '<rect/>\n\n',
    '</svg>\n',
  ],
];

test('however a text arrives, it ends in the markup of the whole', () => {
  let seed = 1;
  // The fixed seed repeats the same texts in each run. The product stays below 2^53 and is
  // therefore exact: the first draw is 48271, and 48271 % 12 = 7 gives a first text of nine
  // scraps.
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
  for (let round = 0; round < 800; round++) {
    const text = Array.from({ length: 2 + random(12) }, () => scraps[random(scraps.length)]).join('');
    const page = openPage();
    // The body moves `end`, which may pass the length; `slice` then gives the whole text.
    for (let end = 0; end < text.length;) {
      // Now and then some of it is taken back.
      end = Math.max(0, end + 1 + random(20) - (random(20) === 0 ? 30 : 0));
      page.update(text.slice(0, end));
      expect(page.html).toBe(markdownToHtml(text.slice(0, end), { streamTailDisplayMath: true }));
    }
    page.update(text, true);
    expect(page.html).toBe(markdownToHtml(text));
  }
});

test('only what changed is given again', () => {
  const page = openPage();
  const paragraphs = 'See [here][1].\n\nTwo.\n\n'.repeat(20);
  page.update(paragraphs);
  expect(page.update(`${paragraphs}Three.`)).toBe(1);
  expect(page.update(`${paragraphs}Three and $x$.`)).toBe(1);
  expect(page.update(`${paragraphs}Three and $x$.`)).toBe(0);
  // The definition comes last, yet paragraphs settled long before must be converted again.
  page.update(`${paragraphs}[1]: https://a.com\n`);
  expect(page.html).toContain('<a href="https://a.com">here</a>');
});
