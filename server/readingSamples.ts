/*
 * Fills one person's shelf with sample materials in the language that the caller's `say` picks:
 * one with pages, notes and bookmarks, a short HTML page, a failed scan and a novel that stays in
 * processing. They are stored through `makeMaterial` and `makeCollection`, then served like
 * uploaded ones. This module and `./reading` import each other, which works because neither calls
 * the other while it is being loaded; a call at the top level here could break that.
 */
import { makeCollection, makeMaterial } from './reading';
import type { TextPair } from './requests';
import type { World } from './world';

/**
 * Keeps the backslashes of the formulas. In a plain template `\times` would start with a tab and
 * `\frac` with a form feed, the very character that separates pages in the raw text.
 */
const raw = String.raw;

/**
 * Five pages, in English and Chinese. Their order matters: `[p.2]` in the texts and the locators
 * of the outline, annotations and bookmarks below count on it. A page put in before the mirrors
 * would shift them all. A sentence that is quoted below has to change together with its quote, in
 * both languages.
 */
const light: TextPair[] = [
  [
    raw`# Light travels in straight lines

Hold a pencil in the sun, and its shadow has a sharp edge. Light travels in **straight lines** as long as nothing is in its way. That is why we can't see around a corner, though we can hear around it.

In empty space it covers $c = 3.0 \times 10^8$ metres in a second. From the sun to us it takes

$$t = \frac{s}{c} = \frac{1.5 \times 10^{11}\,\mathrm{m}}{3.0 \times 10^8\,\mathrm{m/s}} = 500\,\mathrm{s}$$

so we see the sun as it was more than eight minutes ago. What happens at a mirror is explained in [p.2].`,
    raw`# 光沿直线传播

在阳光下举起一支铅笔，影子的边缘十分清楚。只要没有东西阻挡，光就沿**直线**传播。所以我们看不到拐角后面的东西，却能听到那里的声音。

在真空中，光每秒传播 $c = 3.0 \times 10^8$ 米。从太阳到地球需要

$$t = \frac{s}{c} = \frac{1.5 \times 10^{11}\,\mathrm{m}}{3.0 \times 10^8\,\mathrm{m/s}} = 500\,\mathrm{s}$$

也就是说，我们看到的是八分多钟以前的太阳。光遇到镜子会怎样，见 [p.2]。`,
  ],
  [
    raw`# Mirrors

A mirror sends light back. The ray comes in and goes out **at the same angle**, measured from the line that stands upright on the mirror.

| Angle in | Angle out |
| --- | --- |
| 20° | 20° |
| 45° | 45° |
| 70° | 70° |

> Stand one metre in front of a mirror, and your picture stands one metre behind it.

A white wall sends light back, too, but in all directions. Light travels in straight lines there as well; the wall is only too rough to show a picture.`,
    raw`# 镜子

镜子会把光反射回去。光线射入和射出的角度**相等**，角度从垂直于镜面的直线量起。

| 入射角 | 反射角 |
| --- | --- |
| 20° | 20° |
| 45° | 45° |
| 70° | 70° |

> 站在镜子前一米处，你的像就在镜子后一米处。

白墙也会反射光，不过是射向四面八方。光在那里同样沿直线传播，只是墙面太粗糙，照不出像来。`,
  ],
  [
    raw`# From air into water

A straw in a glass looks broken. Light is slower in water than in air, and where it changes its speed it changes its direction. The more slanted it comes in, the more it is bent:

$$\frac{\sin \alpha}{\sin \beta} = \frac{c_1}{c_2}$$

Someone who spears fish has to aim **below** the fish they see. A lens uses the same effect: each piece of its surface bends the light a little towards the middle, until all of it meets in one point.`,
    raw`# 从空气到水中

杯子里的吸管看起来像折断了。光在水里比在空气里慢，速度改变时，方向也会改变。射入得越斜，偏折得越厉害：

$$\frac{\sin \alpha}{\sin \beta} = \frac{c_1}{c_2}$$

用鱼叉捕鱼的人，必须瞄准看到的鱼的**下方**。透镜用的也是这个道理：表面的每一小块都让光向中间偏折一点，最后所有的光会聚到一点。`,
  ],
  [
    raw`# Colours

White light holds all colours. A prism bends blue more than red, and so it spreads them out. Raindrops do the same: that is how a rainbow comes about.

1. The light enters the drop and is bent.
2. At the back of the drop it is sent back, as by the mirror in [p.2].
3. It leaves the drop and is bent once more, each colour by its own angle.

Things have the colour of the light that they send back. A ripe tomato keeps green and blue and returns red.`,
    raw`# 颜色

白光里包含所有的颜色。棱镜使蓝光比红光偏折得更多，于是把它们分开。雨滴也会这样做，彩虹就是这样形成的。

1. 光射入水滴，发生偏折。
2. 在水滴背面被反射回来，就像 [p.2] 中的镜子那样。
3. 光离开水滴时再次偏折，每种颜色的角度都不同。

物体的颜色，就是它反射出来的光的颜色。成熟的番茄吸收绿光和蓝光，反射红光。`,
  ],
  [
    raw`# Questions to take along

- Why is the sky blue, and red in the evening?
- Why does a black car get hotter in the sun than a white one?
- Where would you have to stand to see a rainbow as a whole circle?`,
    raw`# 带着问题走

- 天空为什么是蓝色的，傍晚又为什么变红？
- 为什么黑色的汽车在太阳下比白色的更热？
- 站在哪里才能看到完整的圆形彩虹？`,
  ],
];

/**
 * HTML with MathML instead of Markdown, as a single page. It has no `# ` line, and its material is
 * made without an outline.
 */
const freeFall: TextPair = [
  '<h1>Free fall</h1><p>Without air, a feather falls as fast as a stone. After the time <i>t</i> both have fallen by</p><math display="block"><mi>s</mi><mo>=</mo><mfrac><mn>1</mn><mn>2</mn></mfrac><mi>g</mi><msup><mi>t</mi><mn>2</mn></msup></math><p style="color:#000">On the moon, where <math><mi>g</mi></math> is a sixth of ours, an astronaut has shown it with a hammer and a feather.</p>',
  '<h1>自由落体</h1><p>没有空气时，羽毛和石头落得一样快。经过时间 <i>t</i>，它们下落的距离都是</p><math display="block"><mi>s</mi><mo>=</mo><mfrac><mn>1</mn><mn>2</mn></mfrac><mi>g</mi><msup><mi>t</mi><mn>2</mn></msup></math><p style="color:#000">月球上的 <math><mi>g</mi></math> 只有地球的六分之一，宇航员在那里用锤子和羽毛演示过。</p>',
];

/** Something to read in every state. */
export function sampleReading(world: World, owner: number, say: (pair: TextPair) => string) {
  // Builds a stored annotation directly, without `annotationShape`. The id comes from author,
  // owner and page, such as `assistant_7_4`, so a second note by the same author on one page would
  // share it, and deleting one would delete both. Quotes are written without Markdown marks: page
  // 3 has `**below**`, its quote has plain "below".
  const annotation = (
    author: string,
    locator: number,
    quote: TextPair,
    more: { color: string; note?: TextPair },
  ) => ({
    annotation_id: `${author}_${owner}_${locator}`,
    author,
    locator,
    quote: say(quote),
    note: more.note ? say(more.note) : '',
    color: more.color,
    kind: 'highlight',
    selectors: [],
  });
  // The `m` flag lets `^` match at any line start, so this takes the first top heading: `#
  // Mirrors` gives "Mirrors". Without one the result is empty.
  const heading = (text: string) => /^# (.*)$/m.exec(text)?.[1] ?? '';
  // Chosen once, so that the headings in the outline come from the same texts as the pages.
  const units = light.map(say);
  // The outline has one entry for each page and a deeper one for page 4. Sorting by page, then by
  // level, moves that one from the end to right after "Colours", ahead of page 5. The assistant's
  // note on page 4 stands before the one on page 3 on purpose: `placesIn` hands them out in stored
  // order and promises the later passage first.
  const optics = makeMaterial(world, owner, {
    title: say(['Light and colours', '光与颜色']),
    units,
    outline: [
      ...units.map((text, index) => ({ title: heading(text), level: 1, locator: index + 1 })),
      { title: say(['How a rainbow comes about', '彩虹是怎样形成的']), level: 2, locator: 4 },
    ].sort((one, other) => one.locator - other.locator || one.level - other.level),
    annotations: [
      annotation('user', 1, ["we can't see around a corner", '我们看不到拐角后面的东西'], { color: 'green' }),
      annotation('user', 2, ['at the same angle', '相等'], {
        color: 'yellow',
        note: ['Measured from the upright line!', '从垂直于镜面的直线量起！'],
      }),
      annotation('assistant', 4, ['each colour by its own angle', '每种颜色的角度都不同'], {
        color: 'purple',
        note: ['This is why the colours stand side by side.', '所以各种颜色才会并排出现。'],
      }),
      annotation('assistant', 3, ['has to aim below the fish', '必须瞄准看到的鱼的下方'], { color: 'blue' }),
    ],
    bookmarks: [
      { bookmark_id: `bm_${owner}_1`, locator: 4, label: say(['Things have the colour', '物体的颜色']) },
      { bookmark_id: `bm_${owner}_2`, locator: 5, label: '' },
    ],
  });
  // The defaults do the rest: it is ready at once, and its filename is the title with `.md`.
  const fall = makeMaterial(world, owner, { title: say(['Free fall', '自由落体']), units: [say(freeFall)] });
  // Has no title, so the filename is the one name it can be shown by. `failed` decides its status,
  // although the default `readyAt` has long passed.
  const scan = makeMaterial(world, owner, {
    title: '',
    filename: say(['Scan 12 December.pdf', '12 月 12 日扫描件.pdf']),
    failed: true,
    units: [],
  });
  // Infinity is later than any clock time, so this one never leaves the processing state.
  const novel = makeMaterial(world, owner, {
    title: say(['A long summer', '漫长的夏天']),
    readyAt: Infinity,
    units: [],
  });
  // Made first because new collections go to the front: the one about physics ends up above this
  // one, which has no title.
  makeCollection(world, owner, '', [novel]);
  makeCollection(
    world,
    owner,
    say(['Physics · Optics', '物理 · 光学']),
    [optics, fall, scan],
    say(['For the exam in January', '为一月份的考试准备']),
  );
}
