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
  ['a: 1, onClick: ctx => ctx'],
])('%s is read without its function', (options) => {
  expect(readSettings(`{ data: { datasets: [{ data: [3] }] }, options: { ${options}\n} }`)).toEqual({
    data,
    options: { a: 1 },
  });
});

test('texts stay as they are, and what is no data is refused', () => {
  expect(read('a: "x => y", b: \'f(a) {\'')).toEqual({ data, options: { a: 'x => y', b: 'f(a) {' } });
  for (const options of ['a: alert(1)', 'a: new Date()', 'b', 'ticks: { count: 1e8 }']) {
    expect(() => read(options)).toThrow();
  }
});

test('settings without an end are refused in no time', () => {
  const start = process.cpuUsage();
  for (const part of ['(', 'a(', '=>', '(a,', '"', '/', 'a => {', '/*', ',/[', 'async ', 'function ']) {
    expect(() => readSettings(part.repeat(10_000))).toThrow();
  }
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(4000);
});
