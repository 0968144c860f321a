/*
 * Feeds small hand-made documents to `parseDoc` and `bySection` and compares whole results, so an
 * extra entry or reference fails as surely as a missing one. The ids `a` and `b` serve several
 * cases. The last test measures processor time instead of output.
 */
import { bySection, parseDoc } from './document';

/**
 * Two characters times 13 give the 26 that an id needs after `m_`; one fewer, or a `U`, and the
 * line is no entry.
 */
const a = `m_${'0A'.repeat(13)}`;
const b = `m_${'1B'.repeat(13)}`;

test('a document is a title and entries under their headings, whatever else stands in it', () => {
  const text = [
    '- First <!-- ID -->'.replace('ID', a),
    '# Memory  ',
    '---',
    '## Habits',
    `  - Learns in the evening [^chat], [^quiz]<!--${b}-->  `,
    '# Not a title',
    '### Not a heading',
    `- Likes maps [^${a}]`,
    `- Too short an id <!-- ${a.slice(0, -1)} -->`,
    `- No such letter <!-- ${a.slice(0, -1)}U -->`,
    '[^chat]: Chat of 12 December',
    `[^${a}]: Quiz of 3 March`,
  ].join('\r\n');
  expect(parseDoc(text)).toEqual({
    title: 'Memory',
    entries: [
      { id: a, section: '', text: 'First', refs: [] },
      { id: b, section: 'Habits', text: 'Learns in the evening', refs: ['Chat of 12 December', 'quiz'] },
      { id: a, section: 'Habits', text: 'Likes maps', refs: ['Quiz of 3 March'] },
    ],
  });
  expect(parseDoc('')).toEqual({ title: '', entries: [] });
});

test.each([
  ['Uses [^x] here [^y]', 'Uses [^x] here', ['y']],
  ['See [1], [^y]', 'See [1]', ['y']],
  ['Twice [^y][^y]', 'Twice', ['y', 'y']],
  ['Noted [^n], [^n]', 'Noted', ['one', 'two']],
  ['Unknown entry [^m_1]', 'Unknown entry', []],
  ['Open [^x [^y]', 'Open', ['x [^y']],
  ['An <!-- aside --> stays', 'An <!-- aside --> stays', []],
])('the references at the end of %j are told from its text', (item, text, refs) => {
  // `[^n]` has the notes one, empty, two and one again: the empty one and the repeat are dropped,
  // and a second `[^n]` adds nothing. A label without notes, like `y`, keeps its repeats.
  const { entries } = parseDoc(`- ${item} <!-- ${a} -->\n[^n]: one\n[^n]:\n[^n]: two\n[^n]: one`);
  expect(entries).toEqual([{ id: a, section: '', text, refs }]);
});

test('entries of one heading stand together, also when it comes twice', () => {
  const entry = (id: string, section: string) => ({ id, section, text: '', refs: [] });
  const sections = bySection([entry('1', 'B'), entry('2', ''), entry('3', 'B')], 'Others');
  expect(sections.map(({ name, entries }) => [name, entries.map(({ id }) => id)])).toEqual([
    ['B', ['1', '3']],
    ['Others', ['2']],
  ]);
});

test('texts made to take long do not', () => {
  // User time comes in microseconds, so all four texts together get one second.
  const start = process.cpuUsage();
  parseDoc(`- ${' '.repeat(100_000)}x <!-- ${a} -->`);
  parseDoc(`- ${'[^'.repeat(50_000)}`);
  parseDoc(`- ${'[^x], '.repeat(5_000)} <!-- ${a} -->`);
  parseDoc(`- ${'<!-- '.repeat(20_000)}`);
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(1000);
});
