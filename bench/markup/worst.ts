import { markdownToHtml } from '@/lib/markup';

const length = 100_000;
const fill = (piece: string) => piece.repeat(length / piece.length + 1).slice(0, length);

const ordinary = Array.from(
  { length: length / 100 },
  (_, n) =>
    `${n}. picture helps *here*. Draw both axes, mark the **points** that you know, and join them at ${n}.\n\n`,
).join('');
const others = {
  'an address that ends in signs': `http://a.b/${fill(')')}`,
  'open elements': fill('<div>\n\n'),
  'open formulas': fill('\\[a\n'),
  'small formulas': Array.from({ length: length / 8 }, (_, n) => `$a_{${n % 1000}}$`).join(' '),
  'long macros': fill(`$\\def\\a{${'\\sqrt x'.repeat(180)}}${'\\a'.repeat(19)}$ `),
  'lists in lists': fill('- a\n  - b\n    - c\n'),
  'endless "!"': fill('!'),
  'endless "a_"': fill('a_'),
  brackets: fill('['),
  signs: fill('<'),
};

function time(text: string) {
  const start = performance.now();
  markdownToHtml(text);
  return Math.round(performance.now() - start);
}

time(ordinary);
const times = Object.entries(others).map(([name, text]) => ({ name, time: time(text) }));
const slowest = times.reduce((most, one) => (one.time > most.time ? one : most));
console.log(
  JSON.stringify({ 'Ordinary text': time(ordinary), Slowest: slowest.time, 'which is': slowest.name }),
);
