import { readSettings } from './settings';

const data = { datasets: [{ data: [3] }] };
const read = (options: string) =>
  readSettings(`{ data: { datasets: [{ data: [3] }] }, options: { ${options} } }`);

test.each([
  ['onClick: "(a) => 1", a: 1'],
  ['onClick: function (a, b) { return "}" + `}` + {}[1] /* } */ }, a: 1'],
  ['onClick: async () => ({ b: [1, 2] }), a: 1'],
  ['onClick: value => String(value).replace(/[,}"]/g, ","), a: 1'],
  ['onClick(a) { return a }, a: 1, // b => "'],
  ['a: 1, maintainAspectRatio: false, onClick: ctx => ctx'],
])('%s is read without its function', (options) => {
  expect(readSettings(`{ data: { datasets: [{ data: [3] }] }, options: { ${options}\n} }`)).toEqual({
    data,
    options: { a: 1 },
  });
});

const chart = '{ data: { datasets: [{ data: [3] }] } }';

test.each([
  `const ctx = document.getElementById("c").getContext('2d');\nconst config = ${chart};\nnew Chart(ctx, config);`,
  `window.onload = function () { if (ctx) { new Chart(ctx, ${chart}); } };`,
  `(${chart})`,
  `// Sales\nmodule.exports = ${chart}`,
  'const values = [3]; const data = { datasets: [{ data: values, label: undefined }] };\nconst config = { data };',
])('the chart of %j is found', (script) => {
  expect(readSettings(script)).toEqual({ data });
});

test('texts stay as they are, and what is no data is refused', () => {
  expect(read('a: "x => y", b: \'f(a) {\', c: `"1"\n2`, d: [-1e-3, .5, null]')).toEqual({
    data,
    options: { a: 'x => y', b: 'f(a) {', c: '"1"\n2', d: [-0.001, 0.5, null] },
  });
  for (const options of ['a: alert(1)', 'a: new Date()', 'b', 'ticks: { count: 1e8 }']) {
    expect(() => read(options)).toThrow();
  }
  for (const script of [
    'const data = [1].map(String); ({ data: { datasets: data } })',
    'const data = []; for (const x of [1, 2]) data.push(x); ({ data: { datasets: [{ data }] } })',
  ]) {
    expect(() => readSettings(script)).toThrow();
  }
});

test('settings without an end are refused in no time', () => {
  const start = process.cpuUsage();
  for (const part of ['(', 'a(', '=>', '(a,', '"', '/', 'a => {', '/*', ',/[', 'async ', 'function ']) {
    expect(() => readSettings(part.repeat(10_000))).toThrow();
  }
  const doubled = Array.from({ length: 40 }, (_, index) => `a${index + 1} = [a${index}, a${index}];`);
  expect(() => readSettings(`a0 = [1]; ${doubled.join('')}`)).toThrow();
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(4000);
});
