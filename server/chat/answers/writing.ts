/*
 * Holds ready-made answers in English and Chinese, and the scripts that choose them by words in
 * the question, by a photo, or for any question at all. Most scripts hand a pair of texts to
 * `saying`, which returns a play function that tells a thought and then says the text in the
 * person's language. Because the first script that fits plays, one that fits everything hides
 * whatever is tried after it.
 */
import type { TextPair } from '../../requests';
import { asked, type Script, type Tutor } from '../script';

/**
 * Keeps backslashes as typed while `${}` is still filled in. In a plain template the `\f` of
 * `\frac` would become a form feed and the `\n` of `\neq` a line break, and the formulas would be
 * ruined.
 */
const raw = String.raw;

/** Thinks a moment, as models do, and says it. */
export const saying =
  (text: TextPair) =>
  async ({ tell, say, inLanguage }: Tutor) => {
    const thought = inLanguage(['What does the student need first?', '学生首先需要什么？']);
    // The thought goes out whole through `tell`. Only `say` collects text for the kept answer, so
    // the thought stays out of its content.
    tell({
      type: 'thinking',
      stage: 'reasoning',
      content: thought,
      metadata: { call_kind: 'llm_reasoning' },
    });
    await say(text);
  };

/**
 * English stands first and Chinese second in each pair, the order in which `inLanguage` takes it
 * apart. The slow script says this text too.
 */
export const shortAnswer: TextPair = [
  raw`Good question! Start from what you know, write it down, and change **one thing at a time**.

1. Name what is given and what is asked.
2. Look for the rule that connects the two.
3. Check the result: is its size believable, and are its units right?

For example, from $2x + 3 = 11$ follows $2x = 8$, and so $x = 4$. Would you like to try the next one yourself?`,
  raw`好问题！先把已知条件写下来，然后**一次只改变一个地方**。

1. 找出已知量和所求量。
2. 找到联系两者的规律。
3. 检查结果：大小合理吗？单位对吗？

例如，由 $2x + 3 = 11$ 得 $2x = 8$，所以 $x = 4$。下一题你想自己试试吗？`,
];

/**
 * `asked` lowers the question but not its own words, so these must be written in lower case: "In
 * short, why?" fits, while a word given here as "In short" would fit nothing.
 */
export const brief: Script = {
  fits: asked('in short', '简单说'),
  play: saying(['Because it is so.', '因为就是这样，没有别的原因。']),
};

/** Fits every question. */
export const explanation: Script = { fits: () => true, play: saying(shortAnswer) };

/**
 * The exercise at the end agrees with the formula: Δ = 36 − 20 = 16, so x = (6 ± 4) / 2 gives 1
 * and 5. Change the numbers in both languages together.
 */
export const formulas: Script = {
  fits: asked('formula', 'quadratic', '公式', '二次'),
  play: saying([
    raw`## Completing the square

Every quadratic equation $ax^2 + bx + c = 0$ with $a \neq 0$ can be solved in three steps.

**1.** Divide by $a$ and move the constant to the right:

$$x^2 + \frac{b}{a}x = -\frac{c}{a}$$

**2.** Add the square of half of $\frac{b}{a}$ on both sides:

$$\left(x + \frac{b}{2a}\right)^2 = \frac{b^2 - 4ac}{4a^2}$$

**3.** Take the root:

$$x_{1,2} = \frac{-b \pm \sqrt{b^2 - 4ac}}{2a}$$

The sign of $\Delta = b^2 - 4ac$ tells how many real solutions there are: two for $\Delta > 0$, one for $\Delta = 0$, none for $\Delta < 0$.

> Try it with $x^2 - 6x + 5 = 0$. You should find $x_1 = 1$ and $x_2 = 5$.`,
    raw`## 配方法

任何一元二次方程 $ax^2 + bx + c = 0$（$a \neq 0$）都可以分三步求解。

**1.** 两边除以 $a$，把常数项移到右边：

$$x^2 + \frac{b}{a}x = -\frac{c}{a}$$

**2.** 两边加上一次项系数一半的平方：

$$\left(x + \frac{b}{2a}\right)^2 = \frac{b^2 - 4ac}{4a^2}$$

**3.** 开平方：

$$x_{1,2} = \frac{-b \pm \sqrt{b^2 - 4ac}}{2a}$$

判别式 $\Delta = b^2 - 4ac$ 的符号决定实数根的个数：$\Delta > 0$ 有两个，$\Delta = 0$ 有一个，$\Delta < 0$ 没有。

> 用 $x^2 - 6x + 5 = 0$ 试一试，答案应是 $x_1 = 1$ 和 $x_2 = 5$。`,
  ]),
};

/**
 * Words are found inside longer ones too, so "plan" also fits a question with "plant" or
 * "explanation".
 */
export const table: Script = {
  fits: asked('table', 'plan', '表格', '计划'),
  play: saying([
    raw`Here is a plan for your week. Each evening takes 40 minutes.

| Day | Topic | What to do |
| --- | --- | --- |
| Monday | Motion | Read your notes, draw three $v$–$t$ diagrams |
| Tuesday | Forces | Five exercises with $F = ma$ |
| Wednesday | Energy | Explain $E_k = \frac{1}{2}mv^2$ aloud |
| Thursday | Mistakes | Solve again what went wrong |
| Friday | Test | Ten mixed questions in 30 minutes |

Keep the weekend free, or use one hour for the topic that felt hardest.`,
    raw`这是你这一周的学习计划，每晚 40 分钟。

| 日期 | 主题 | 任务 |
| --- | --- | --- |
| 周一 | 运动 | 复习笔记，画三张 $v$–$t$ 图 |
| 周二 | 力 | 用 $F = ma$ 做五道题 |
| 周三 | 能量 | 把 $E_k = \frac{1}{2}mv^2$ 讲给自己听 |
| 周四 | 错题 | 把做错的题重做一遍 |
| 周五 | 测验 | 30 分钟完成十道综合题 |

周末可以休息，也可以用一小时复习最难的部分。`,
  ]),
};

/**
 * The fence is put in through `${}` because a bare backtick would end the template, and an escaped
 * one would keep its backslash under `raw`. In the Python code the `+ 1` is needed because `range`
 * leaves out its end: for 9 it is range(2, 4), which tries 2 and 3 and finds the divisor 3.
 */
const program = raw`${'```'}python
def is_prime(n: int) -> bool:
    """A prime number has no divisor between 2 and its square root."""
    if n < 2:
        return False
    for d in range(2, int(n**0.5) + 1):
        if n % d == 0:
            return False
    return True

print([n for n in range(30) if is_prime(n)])
${'```'}`;

/**
 * These templates are not `raw`: here `\n` must become a line break and an escaped backtick a
 * plain one.
 */
export const code: Script = {
  fits: asked('code', 'program', '代码', '程序'),
  play: saying([
    `This function tells whether a number is prime:\n\n${program}\n\nIt stops at the square root: if \`n = a × b\`, one of the two is not larger than \`√n\`.`,
    `这个函数判断一个数是不是质数：\n\n${program}\n\n只需检查到平方根：如果 \`n = a × b\`，其中必有一个不大于 \`√n\`。`,
  ]),
};

/**
 * Puts each step on an indented line of its own inside a mermaid fence, so one step gives four
 * lines in all. The opening fence has to start a line, which is why callers put an empty line
 * before it.
 */
const drawing = (steps: string[]) =>
  ['```mermaid', 'flowchart TD', ...steps.map((step) => `  ${step}`), '```'].join('\n');

/**
 * A node gets its label where it first appears and is named by its letter alone afterwards. The
 * last step thus leads back to the first box and closes the circle.
 */
export const diagram: Script = {
  fits: asked('diagram', 'flowchart', '流程图', '示意图'),
  play: saying([
    `This is how water moves:\n\n${drawing(['A[Sea] -->|sun| B[Vapour]', 'B --> C[Clouds]', 'C -->|rain| D[Rivers]', 'D --> A'])}`,
    `水循环的过程如下：\n\n${drawing(['A[海洋] -->|日照| B[水蒸气]', 'B --> C[云]', 'C -->|降雨| D[河流]', 'D --> A'])}`,
  ]),
};

/** What a photo is answered with, whatever it shows. */
export const photo: Script = {
  // Looks at the attachment and not at the words. A photo sent with the word "table" fits two
  // scripts, and the one tried first plays.
  fits: ({ hasImage }) => hasImage,
  play: saying([
    raw`I can read one exercise in your photo: **solve $3(x - 2) = 12$.**

- Divide both sides by 3: $x - 2 = 4$
- Add 2: $x = 6$

**Answer:** $x = 6$. Check: $3 \cdot (6 - 2) = 12$ ✓`,
    raw`我在照片里看到一道题：**解方程 $3(x - 2) = 12$。**

- 两边除以 3：$x - 2 = 4$
- 两边加 2：$x = 6$

**答案：**$x = 6$。检验：$3 \cdot (6 - 2) = 12$ ✓`,
  ]),
};

/** Some 200 formulas in 20 chapters. */
export const long: Script = {
  fits: asked('long answer', '长回答', '详细讲解'),
  async play({ say }) {
    // Each chapter is said to its end before the next begins. A stop is noticed in the pauses
    // within `say` and leaves the loop as an exception.
    for (let n = 1; n <= 20; n += 1) {
      // For n = 3 the slope at 2 is 3 · 2² = 12 and the integral is 1/4; n = 1 is the one case
      // where the curve lies on the line. The outer braces in `x^{${n}}` belong to the formula and
      // keep an exponent such as 12 together. The empty line at the end lets the next heading
      // start a line.
      await say([
        raw`## ${n}. The function $f(x) = x^{${n}}$

Its derivative is $f'(x) = ${n}x^{${n - 1}}$. The power comes down as a factor, and the new power is one less. At $x = 1$ the slope is therefore $f'(1) = ${n}$, and at $x = 2$ it is $f'(2) = ${n * 2 ** (n - 1)}$.

$$\int_0^1 x^{${n}}\,dx = \left[\frac{x^{${n + 1}}}{${n + 1}}\right]_0^1 = \frac{1}{${n + 1}}$$

- For ${n % 2 ? 'odd' : 'even'} powers $f(-x) = ${n % 2 ? '-' : ''}f(x)$ holds.
- Between $0$ and $1$ the curve lies ${n > 1 ? 'below' : 'on'} the line $y = x$.

`,
        raw`## ${n}. 函数 $f(x) = x^{${n}}$

它的导数是 $f'(x) = ${n}x^{${n - 1}}$：指数变成系数，新的指数减一。因此在 $x = 1$ 处斜率为 $f'(1) = ${n}$，在 $x = 2$ 处为 $f'(2) = ${n * 2 ** (n - 1)}$。

$$\int_0^1 x^{${n}}\,dx = \left[\frac{x^{${n + 1}}}{${n + 1}}\right]_0^1 = \frac{1}{${n + 1}}$$

- ${n % 2 ? '奇' : '偶'}数次幂满足 $f(-x) = ${n % 2 ? '-' : ''}f(x)$。
- 在 $0$ 和 $1$ 之间，曲线位于直线 $y = x$ ${n > 1 ? '下方' : '上'}。

`,
      ]);
    }
  },
};
