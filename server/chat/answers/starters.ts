import { asked, type Script } from '../script';
import { saying } from './writing';

const raw = String.raw;

/** What the app suggests to begin with has answers of its own. */
export const derivatives: Script = {
  fits: asked('derivative', '导数'),
  play: saying([
    raw`**A derivative tells how fast something changes right now.**

Think of a car. The distance grows all the time; the speedometer shows *how fast* it grows at this moment. Speed is the derivative of distance.

How to find it: take a small step $h$ and see how much the function has grown.

$$f'(x) = \lim_{h \to 0} \frac{f(x + h) - f(x)}{h}$$

For $f(x) = x^2$ that gives $\frac{2xh + h^2}{h} = 2x + h$, and with $h \to 0$ simply $f'(x) = 2x$.

| In life | What grows | Its derivative |
| --- | --- | --- |
| A bath fills up | litres | litres a minute |
| A plant grows | height | centimetres a day |
| You save money | savings | what you put in each week |

Now you: a ball falls $s(t) = 5t^2$ metres in $t$ seconds. How fast is it after 2 seconds?`,
    raw`**导数表示某个量在这一刻变化得有多快。**

想象一辆车：路程一直在增加，而速度表显示的是这一刻增加得*有多快*。速度就是路程的导数。

怎么求？取很小的一步 $h$，看函数增加了多少：

$$f'(x) = \lim_{h \to 0} \frac{f(x + h) - f(x)}{h}$$

对 $f(x) = x^2$，得到 $\frac{2xh + h^2}{h} = 2x + h$，当 $h \to 0$ 时，$f'(x) = 2x$。

| 生活中 | 增加的量 | 它的导数 |
| --- | --- | --- |
| 浴缸放水 | 水量（升） | 每分钟多少升 |
| 植物生长 | 高度 | 每天长几厘米 |
| 存零花钱 | 存款 | 每周存多少 |

轮到你了：小球 $t$ 秒下落 $s(t) = 5t^2$ 米，2 秒时它有多快？`,
  ]),
};

export const exercises: Script = {
  fits: asked('quadratic-function questions', '二次函数基础题'),
  play: saying([
    raw`Here are five, from easy to harder. Try them first, then ask me about any of them.

1. Where is the vertex of $y = x^2 - 4x + 1$?
2. Does $y = -2x^2 + 3$ open upwards or downwards?
3. Find the zeros of $y = x^2 - 5x + 6$.
4. For which $c$ does $y = x^2 + 4x + c$ touch the $x$-axis exactly once?
5. A ball flies along $h(t) = -5t^2 + 20t$. How high does it get?`,
    raw`给你五道题，由易到难。先自己做，再来问我。

1. $y = x^2 - 4x + 1$ 的顶点在哪里？
2. $y = -2x^2 + 3$ 的开口向上还是向下？
3. 求 $y = x^2 - 5x + 6$ 的零点。
4. $c$ 取何值时，$y = x^2 + 4x + c$ 与 $x$ 轴只有一个交点？
5. 小球的高度为 $h(t) = -5t^2 + 20t$，它最高能到多高？`,
  ]),
};

export const essay: Script = {
  fits: asked('essay', '作文'),
  play: saying([
    `Marks are mostly lost in four places. Send me a paragraph, and I will show you which of them are yours.

- **Task:** every point of the question has its own paragraph.
- **Order:** the first sentence says what the paragraph is about.
- **Grammar:** check tenses and *he/she/it … s* in a reading of their own.
- **Words:** *very good* three times costs more than one risky word.`,
    `英语作文通常在四个地方丢分。发一段给我，我来告诉你是哪几处。

- **审题：**题目的每个要点都要单独成段。
- **结构：**每段第一句说明这一段讲什么。
- **语法：**专门检查一遍时态和第三人称单数。
- **用词：**三次 *very good* 比一个大胆的词更丢分。`,
  ]),
};
