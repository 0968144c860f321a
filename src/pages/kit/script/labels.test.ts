import { readingsOf } from './labels';

test.each([
  ['graph LR\nA[f(x) = x] --> B{x > 0 (是)}', 'graph LR\nA["f(x) = x"] --> B{"x > 0 (是)"}'],
  ['graph TD\nA((圆 (x))) -->|x (y)| B[[0, 1)] %% z', 'graph TD\nA(("圆 (x)")) -->|"x (y)"| B["[0, 1)"]'],
  [
    'flowchart TD\nA["b"] -- f(x) --> C[a "b"]:::d',
    'flowchart TD\nA["b"] -- f(x) --> C["a #quot;b#quot;"]:::d',
  ],
  [
    'graph TD\nsubgraph 一 (二)\nsubgraph A [一 (二)]',
    'graph TD\nsubgraph "一 (二)"\nsubgraph A ["一 (二)"]',
  ],
  [
    'graph TD\nsubgraph A\nB --> end([the end])\nend\nC --> end',
    'graph TD\nsubgraph "A"\nB --> End(["the end"])\nend\nC --> End',
  ],
  ['pie\n title 人口: 2020\n 城市: 60%', 'pie\n title 人口: 2020\n "城市" : 60'],
  ['xychart-beta\n x-axis 月份 [一月, "二月"]', 'xychart-beta\n x-axis "月份" ["一月", "二月"]'],
  [
    'quadrantChart\n x-axis 低 (1) --> 高\n quadrant-1 一 (二)\n 三 (四): [0.1, 0.2]',
    'quadrantChart\n x-axis "低 (1)" --> "高"\n quadrant-1 "一 (二)"\n "三 (四)": [0.1, 0.2]',
  ],
  ['sequenceDiagram\nA->>B: x; y #9829;\nB->>A: z;', 'sequenceDiagram\nA->>B: x#59; y #9829;\nB->>A: z;'],
])('%j can also be read with quotes', (source, quoted) => {
  expect(readingsOf(source)).toEqual([source, quoted]);
});

test('in a mind map, what looks like a name is read as a text first', () => {
  const source = 'mindmap\n  root((根 (a)))\n    图像 (抛物线)\n    f(x)\n    b[c]\n    ::icon(d)';
  const quoted =
    'mindmap\n  root(("根 (a)"))\n    node["图像 (抛物线)"]\n    node["f(x)"]\n    b["c"]\n    ::icon(d)';
  expect(readingsOf(source)).toEqual([quoted, source]);
});

test('endless sources are read in no time', () => {
  const start = process.cpuUsage();
  for (const type of ['graph', 'mindmap', 'pie', 'xychart', 'quadrantChart', 'sequenceDiagram']) {
    for (const part of [
      'a',
      'a[',
      '[a]',
      '|a',
      '-- a',
      '中 ',
      'a: ',
      ';',
      ' ',
      '\n ',
      'x-axis a --> ',
      '%%',
    ]) {
      readingsOf(`${type}\n ${part.repeat(50_000 / part.length)}`);
    }
  }
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(4000);
});
