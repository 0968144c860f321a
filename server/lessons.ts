/*
 * Lists, shows, deletes and plays the video lessons of the person who is signed in, from the list
 * in the shared world. The routes reach a lesson through one lookup that sees just the caller's
 * own lessons, so somebody else's id is answered with the same 404 as an unknown one. Playing
 * yields an HTML page drawn with SVG and captions, not a video file.
 */
import { inLanguage, nowSeconds, Refusal, type App, type Call } from './requests';
import type { World } from './world';

export interface Lesson {
  lesson_id: string;
  owner: number;
  title: string;
  status: 'generating' | 'ready' | 'failed';
  error: string;
  turn_id?: string;
  created_at: number;
}

const ask = (topic: string) =>
  `请制作一节视频课：${topic}。控制在 5 分钟以内，讲给谁听与讲解深度按主题自适应（写明人群就按该水平）。`;

/**
 * A function, so that the ages count from the call: the lessons are one, two and three days old,
 * newest first.
 */
export const sampleLessons = (): Lesson[] =>
  [
    { title: ask('为什么彩虹有七种颜色'), status: 'ready' as const, error: '' },
    { title: ask('给小学生讲清楚月亮为什么会变'), status: 'ready' as const, error: '' },
    { title: ask('黑洞'), status: 'failed' as const, error: 'generation_interrupted' },
  ].map((lesson, index) => ({
    ...lesson,
    lesson_id: `lesson-${index + 1}`,
    owner: 1001,
    created_at: nowSeconds() - (index + 1) * 86_400,
  }));

/** Video lessons that were made in the chat's turns, and the page that plays them. */
export function addLessons(app: App, world: World) {
  const path = '/api/video-lessons';

  // Newest first. The filter makes a new array, so sorting leaves the shared list in its order.
  const lessonsOf = (c: Call) =>
    world.lessons
      .filter(({ owner }) => owner === c.var.person.user_id)
      .toSorted((one, other) => other.created_at - one.created_at);

  function find(c: Call): Lesson {
    const found = lessonsOf(c).find(({ lesson_id }) => lesson_id === c.req.param('id'));
    if (!found) throw new Refusal(404, ['This lesson no longer exists', '该课程已不存在']);
    return found;
  }

  app.get(path, (c) => {
    const { limit = 20, offset = 0 } = c.req.query();
    // Query values arrive as strings, and without Number an offset of 20 plus a limit of 20 would
    // join to 2020 instead of ending at 40.
    return c.json({ items: lessonsOf(c).slice(Number(offset), Number(offset) + Number(limit)) });
  });

  app.get(`${path}/:id`, (c) => c.json(find(c)));

  app.delete(`${path}/:id`, (c) => {
    const gone = find(c);
    // Compares objects, which works since the lookup hands out the very object of the shared list.
    world.lessons = world.lessons.filter((lesson) => lesson !== gone);
    return c.body(null, 204);
  });

  app.get(`${path}/:id/play`, (c) => {
    // Called just for its refusal: the captions are the same for whichever lesson is played.
    find(c);
    const captions = [
      inLanguage(c, ['White sunlight holds every colour.', '白色的阳光里藏着所有颜色。']),
      inLanguage(c, [
        'Drops of rain bend each colour a little differently.',
        '雨滴让每种颜色弯折得略有不同。',
      ]),
      inLanguage(c, [
        'That is why the colours part, and we see a rainbow.',
        '于是颜色分开，我们看到了彩虹。',
      ]),
    ];
    return c.html(playPage(captions));
  });
}

/**
 * The six arcs are half circles, each 10 units smaller than the one before: the first goes from x
 * 60 to 420 with radius 180, the last from 110 to 370 with radius 130. The longest is about 565
 * units, so a dash of 700 can hide and uncover it whole.
 */
const playPage = (captions: string[]) => `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>
body { margin: 0; background: #101828; color: #fff; font-family: sans-serif; }
#player { max-width: 960px; margin: 0 auto; }
#player > div { position: relative; width: 100%; aspect-ratio: 16 / 9; overflow: hidden; }
svg { width: 100%; height: 100%; }
path { fill: none; stroke-width: 9; stroke-dasharray: 700; animation: draw 9s ease-in-out infinite alternate; }
@keyframes draw { from { stroke-dashoffset: 700; } to { stroke-dashoffset: 0; } }
[data-caption] { position: absolute; right: 0; bottom: 12px; left: 0; padding: 0 24px; font-size: 15px; text-align: center; }
button { position: absolute; right: 8px; bottom: 8px; }
</style>
</head>
<body>
<div id="player"><div>
<svg viewBox="0 0 480 270">${['#f04438', '#f79009', '#fdb022', '#32d583', '#2e90fa', '#7a5af8']
  .map(
    (color, ring) =>
      `<path stroke="${color}" d="M ${60 + ring * 10} 220 A ${180 - ring * 10} ${180 - ring * 10} 0 0 1 ${420 - ring * 10} 220"/>`,
  )
  .join('')}</svg>
<div data-caption></div>
<button aria-label="Fullscreen">⛶</button>
</div></div>
<script>
var captions = ${JSON.stringify(captions)}, next = 0;
function say() { document.querySelector('[data-caption]').textContent = captions[next++ % captions.length]; }
say();
setInterval(say, 4000);
</script>
</body>
</html>`;
