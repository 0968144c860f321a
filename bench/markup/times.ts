import { createMarkupStream, markdownToHtml } from '@/lib/markup';

const length = 22_700;
const piece = 40;
const rounds = 7;

/** Times in milliseconds. */
function measure() {
  const updates: number[][] = [];
  const whole: number[] = [];
  for (let round = 0; round <= rounds; round++) {
    // Every formula is new, so that none is remembered from the last round.
    const text = writeAnswer(2 * round);
    const stream = createMarkupStream();
    const times: number[] = [];
    for (let end = piece; end < length + piece; end += piece) {
      times.push(time(() => stream.update(text.slice(0, end))));
    }
    const wholeTime = time(() => markdownToHtml(writeAnswer(2 * round + 1)));
    // The first round loads and warms up everything.
    if (round === 0) continue;
    updates.push(times);
    whole.push(wholeTime);
  }
  // What else the machine does falls on other places in each round.
  const places = updates[0]?.map((_, place) => median(updates.map((times) => times[place] ?? 0))) ?? [];
  const tenth = places.length / 10;
  return {
    'Update, median': median(places),
    'In the first tenth': median(places.slice(0, tenth)),
    'In the last tenth': median(places.slice(-tenth)),
    'Longest update': Math.max(...places),
    'Whole conversion': median(whole),
  };
}

function time(action: () => unknown) {
  const start = performance.now();
  action();
  return performance.now() - start;
}

const median = (times: number[]) =>
  Math.round(100 * ([...times].sort((a, b) => a - b)[times.length >> 1] ?? NaN)) / 100;

/** Sections with text, formulas, a list, a table and code in turn, 15 formulas each. */
function writeAnswer(seed: number) {
  let text = '';
  for (let section = 1; section <= 16; section++) {
    const n = 100 * seed + section;
    text += `## ${section}. The curve of order ${n}

Let $f_{${n}}(x) = x^{${n}} - ${n}x$ on the interval $[0, ${n}]$. Its derivative is **zero** where $x^{${n - 1}} = 1$, so the only *critical point* inside is $x_{${n}} = 1$, and there the value is $1 - ${n}$.

$$
\\int_0^{${n}} f_{${n}}(x)\\,dx = \\left[\\frac{x^{${n + 1}}}{${n + 1}} - \\frac{${n}x^2}{2}\\right]_0^{${n}}
$$

1. Write the sum as $\\sum_{k=1}^{${n}} k^2$ and look at its first terms.
2. By induction it equals $\\frac{${n}(${n}+1)(2\\cdot${n}+1)}{6}$, which you can check with \`sum(range(${n}))\`.
   - For large values it grows like $\\frac{${n}^3}{3}$.

| Step | Expression | Value |
|------|:----------:|------:|
| 1 | $\\sqrt{${n}}$ | ${Math.sqrt(n).toFixed(3)} |
| 2 | $\\log_2 ${n}$ | ${Math.log2(n).toFixed(3)} |

\`\`\`python
def f(x):
    return x ** ${n} - ${n} * x  # costs $${n} and no formula
\`\`\`

> Remember that $\\lim_{x \\to \\infty} \\frac{f_{${n}}(x)}{x^{${n}}} = 1$, and that $\\alpha_{${n}} \\neq \\beta_{${n}}$.

A good picture helps here. Draw both axes, mark the points that you know already, and join them with a smooth line that never turns more often than the order allows. If a point seems to lie far away from all others, check its sign first, since that is where most mistakes in such tasks come from.

Now compare this with the section before. What has changed is the order alone, and yet the curve is steeper near the end and flatter in the middle.

So the curve meets the line $y = ${n}x + 1$ exactly where $x^{${n}} = ${2 * n}x + 1$.

`;
  }
  const filler =
    'A last remark in plain words closes the answer, since a good teacher repeats what matters. ';
  return text + filler.repeat(300).slice(0, Math.max(0, length - text.length));
}

console.log(JSON.stringify(measure()));
