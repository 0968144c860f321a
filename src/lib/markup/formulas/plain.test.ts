import { plainifyMath, plainifyStem, plainifyStemSegments } from '@/lib/markup';

test.each([
  ['$\\frac{1}{2}$', '(1)/(2)'],
  ['$$\\sqrt{2}$$', '√(2)'],
  ['\\(\\frac{-b\\pm\\sqrt{b^{2}-4ac}}{2a}\\)', '(-b±√(b²-4ac))/(2a)'],
  ['So $x^2+y^{n}$ and $H_2O$', 'So x²+yⁿ and H₂O'],
  ['$x^{\\alpha}\\to\\left(\\vec{a}\\right)$', 'x^(α)→(a\u20d7)'],
  ['$A=\\{1,2\\}$, $\\frac12\\leqslant\\sqrt2$, $50\\%$', 'A={1,2}, (1)/(2)≤√(2), 50%'],
  ['\\ce{H2SO4}, $\\vec a\\cdot\\vec{b}$, $3+\\underline{\\quad}=5$', 'H₂SO₄, a\u20d7·b\u20d7, 3+____=5'],
  [
    '$0.\\dot{3}$, $\\binom52$, $\\text{SO_4^{2-}}$, $\\text{top_speed}$',
    '0.3\u0307, C(5, 2), SO₄²⁻, top_speed',
  ],
  ['c<u>a</u>ke\\n<u>  </u> m<sup>2</sup> `<sup>1</sup>` 其<sup>①</sup>', 'cake\n____ m² `<sup>1</sup>` 其①'],
  ['$$E=mc^2\\tag{1}$$', 'E=mc² (1)'],
  ['（&nbsp;）<u>&nbsp;</u> **不正确**, x**2 + y**2', '（ ）____ 不正确, x**2 + y**2'],
  ['$5$, from $5 to $10', '$5$, from $5 to $10'],
  ['An \\alpha, not C:\\alpha or \\\\alpha', 'An α, not C:\\alpha or \\\\alpha'],
  ['m\\u00b2 \\u{1F600} \\u{110000}', 'm² 😀 \\u{110000}'],
])('writes %j in plain characters', (text, plain) => {
  expect(plainifyMath(text)).toBe(plain);
});

test.each([
  ['\x0crac{1}{2}', '(1)/(2)'],
  ['$\\frac12$，x^2和$y$x^2', '(1)/(2)，x²和y x²'],
  ['x^2=4\nx=2', 'x²=4\nx=2'],
  ['2^10 和 C_12', '2¹⁰ 和 C₁₂'],
  ['6×10^-23 m', '6×10⁻²³ m'],
  ['已知 \\frac{1}{2} 的值', '已知 (1)/(2) 的值'],
  ['解\\begin{cases} x^2+y=3 \\\\ y=1 \\end{cases}', '解x²+y=3, y=1'],
  ['求\\sin\\theta的值', '求sinθ的值'],
  ['The angle \\alpha_1 and x^2 in file_name', 'The angle α₁ and x² in file_name'],
])('finds the bare TeX in %j', (text, plain) => {
  expect(plainifyStem(text)).toBe(plain);
});

test('tells formulas from prose', () => {
  expect(plainifyStemSegments('$x^2$ is \\pi, not $5$ ')).toEqual([
    { text: 'x²', math: true },
    { text: ' is ', math: false },
    { text: 'π', math: true },
    { text: ', not ', math: false },
    { text: '$5$', math: false },
  ]);
});

test('reads braces, blanks and line breaks without end in no time', () => {
  const start = process.cpuUsage();
  plainifyStem(`${'^{'.repeat(15_000)}x${'}'.repeat(15_000)}`);
  plainifyStem(`x_1${'\n'.repeat(50_000)}x`);
  plainifyMath(`$${'~'.repeat(100_000)}`);
  plainifyMath(`啊${'\\n'.repeat(50_000)}`);
  expect(process.cpuUsage(start).user / 1000).toBeLessThan(2000);
});
