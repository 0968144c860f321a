/*
 * Draws artificial photographs of pages from a seed, so that the true corners are known and a
 * finder's answer can be measured against them. A scene holds colours that the lay functions paint
 * over one another in units independent of the pixel size; `takePicture` then adds light and noise
 * and gives out RGBA bytes. Shapes say where paint goes and patterns how bright it is. All chance
 * comes from one seeded sequence, so adding, removing or reordering a draw changes everything
 * drawn after it.
 */
import {
  distance,
  project,
  squareOnto,
  type Perspective,
  type Picture,
  type Point,
  type Quad,
} from './geometry';

/** What makes a photograph of a page hard to read. */
interface Trouble {
  shadows?: boolean;
  busyDesk?: boolean;
  hand?: boolean;
  lowContrast?: boolean;
}

/** The kinds of photographs on which finding pages is measured. */
export const troubles: Record<string, Trouble> = {
  'Tilted page': {},
  'Shadows and uneven light': { shadows: true },
  'Busy desk': { busyDesk: true },
  'Hand at the edge': { hand: true },
  'Low contrast': { lowContrast: true },
  'Busy desk, shadows and a hand': { busyDesk: true, shadows: true, hand: true },
};

type Color = [red: number, green: number, blue: number];
/** How far a point lies outside a shape; below zero inside it. */
type Shape = (x: number, y: number) => number;
/** How bright a material is at a point, where 1 is its own colour. */
type Pattern = (x: number, y: number) => number;
type Random = ReturnType<typeof createRandom>;
type Scene = ReturnType<typeof createScene>;

const papers: Color[] = [
  [246, 245, 242],
  [238, 236, 228],
  [242, 232, 205],
  [226, 234, 242],
];
const desks: Color[] = [
  [152, 112, 74],
  [190, 152, 106],
  [92, 62, 44],
  [58, 58, 62],
  [132, 134, 138],
  [70, 104, 92],
  [150, 60, 56],
  [84, 110, 150],
  [182, 180, 172],
];
/**
 * The desk colours are among them, so a thing can have the very colour of the desk it lies on.
 */
const things: Color[] = [...desks, [30, 30, 34], [225, 190, 60], [230, 228, 222], [200, 90, 120]];
const skins: Color[] = [
  [224, 178, 150],
  [198, 146, 112],
  [150, 104, 78],
];

/** A photograph of a page on a desk, with the places of the page's corners. */
export function drawPage(seed: number, trouble: Trouble = {}, longSide = 800) {
  const random = createRandom(seed);
  const scene = createScene(random, longSide);
  const paper = random.pick(papers);
  // The desk is the paper's own colour, 6 to 12% darker or lighter. Both candidates are drawn
  // before one is picked, which takes three numbers from the sequence.
  const desk = trouble.lowContrast
    ? shade(paper, random.pick([random.between(0.88, 0.94), random.between(1.06, 1.12)]))
    : random.pick(desks);
  const { corners, ratio } = placePage(scene, random);

  // Later paint covers earlier paint: things and folder lie under the sheet, pen and hand may hide
  // parts of it. The reported corners stay the same even where they are covered.
  scene.paint(everywhere, desk, deskPattern(random, trouble.lowContrast ? 0.02 : 0.15));
  if (trouble.busyDesk) {
    layThings(scene, random, 8);
    if (random.chance(0.3)) layFolder(scene, random, corners);
  }
  laySheet(scene, random, corners, ratio, paper);
  if (trouble.busyDesk) layPen(scene, random);
  if (trouble.hand) layHand(scene, random, corners);
  return {
    picture: takePicture(scene, random, trouble.shadows),
    corners: corners.map(scene.toPixels) as Quad,
    ratio,
  };
}

/** How far the worst corner is off, in shares of the picture's long side. */
export function cornerError(points: Quad, { corners, picture }: ReturnType<typeof drawPage>) {
  // Points are compared by index, so they must come in the order of `placePage`: clockwise from
  // the page's own top left. Being 8 pixels off in a picture 800 long gives 0.01.
  const errors = points.map((point, index) => distance(point, corners[index]!));
  return Math.max(...errors) / Math.max(picture.width, picture.height);
}

/** Photographs in which no page can be seen whole. */
export const pageless = {
  'a bare desk': (scene, random) => scene.paint(everywhere, random.pick(desks), deskPattern(random, 0.2)),
  'things on a desk': (scene, random) => {
    scene.paint(everywhere, random.pick(desks), deskPattern(random, 0.15));
    for (let count = 0; count < 6; count++) layPen(scene, random);
    for (let count = 0; count < 4; count++) layCup(scene, random);
    // The picture's own border serves as the page here, so the fingers reach in from the edge.
    layHand(scene, random, [
      [0, 0],
      [scene.width, 0],
      [scene.width, scene.height],
      [0, scene.height],
    ]);
  },
  'print from close by': (scene, random) => {
    const { width, height } = scene;
    // Every corner lies at least 60 units outside the scene, far more than the sheet's bend can
    // move a side, so no border of the paper comes into view.
    const beyond: Quad = [
      [-99, -70],
      [width + 60, -90],
      [width + 99, height + 80],
      [-60, height + 99],
    ];
    laySheet(scene, random, beyond, height / width, random.pick(papers));
  },
} satisfies Record<string, (scene: Scene, random: Random) => void>;

export function drawPageless(kind: keyof typeof pageless, seed: number, longSide = 800): Picture {
  const random = createRandom(seed);
  const scene = createScene(random, longSide);
  pageless[kind](scene, random);
  return takePicture(scene, random, random.chance(0.5));
}

/** A page seen from somewhere above it, turned and tilted, but whole. */
function placePage({ width, height }: Scene, random: Random) {
  // Height divided by width. 1.414 stands twice and so comes up two times in five.
  const ratio = random.pick([1.414, 1.414, 1.3, 1, 0.707]);
  const [turn, tilt, towards] = [random.between(-0.35, 0.35), random.between(0, 0.6), random.between(0, 6.3)];
  const seen = [
    [-1, -ratio],
    [1, -ratio],
    [1, ratio],
    [-1, ratio],
  ].map(([x = 0, y = 0]): Point => {
    const [rx, ry] = [x * Math.cos(turn) - y * Math.sin(turn), x * Math.sin(turn) + y * Math.cos(turn)];
    // Tilting turns the page about an axis that lies in it, so that one end comes nearer.
    const along = rx * Math.cos(towards) + ry * Math.sin(towards);
    // Together with the next lines this scales the part along `towards` by the cosine of the tilt,
    // then divides by depth. At a tilt of 0.6, a point at 1 lands at 0.83 / 1.19 = 0.69 and one at
    // -1 at -0.83 / 0.81 = -1.02. With these ratios and tilts the depth stays above 0.67, so the
    // division is harmless.
    const shrink = along * (Math.cos(tilt) - 1);
    const depth = 1 + (along * Math.sin(tilt)) / 3;
    return [(rx + shrink * Math.cos(towards)) / depth, (ry + shrink * Math.sin(towards)) / depth];
  });

  const [xs, ys] = [seen.map(([x]) => x), seen.map(([, y]) => y)];
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  const [wide, tall] = [Math.max(...xs) - left, Math.max(...ys) - top];
  // The page's bounding box fills 70 to 96% of the tighter direction, and what is left over is
  // split unevenly but never wholly to one side. With 75 units free, the left margin is between 15
  // and 60, so every corner stays inside.
  const scale = random.between(0.7, 0.96) * Math.min(width / wide, height / tall);
  const x0 = random.between(0.2, 0.8) * (width - wide * scale);
  const y0 = random.between(0.2, 0.8) * (height - tall * scale);
  const corners = seen.map(([x, y]): Point => [x0 + (x - left) * scale, y0 + (y - top) * scale]) as Quad;
  return { corners, ratio };
}

/** A sheet with something on it, slightly bent, and its shadow on the desk. */
function laySheet(scene: Scene, random: Random, corners: Quad, ratio: number, paper: Color) {
  // Leads from a place in the scene to a place on the sheet, where both coordinates run from 0 to
  // 1.
  const toSheet = invert(squareOnto(corners));
  const [across, down] = [distance(corners[0], corners[1]), distance(corners[1], corners[2])];
  const [bendX, bendY] = [random.between(-0.005, 0.005), random.between(-0.005, 0.005)];
  const place = (x: number, y: number): Point => {
    const [u, v] = project(toSheet, x, y);
    // Both sines are zero at the ends of a side, so the sides bow by up to 0.5% while the corners
    // stay exactly where they are reported.
    return [u + bendX * Math.sin(Math.PI * v), v + bendY * Math.sin(Math.PI * u)];
  };
  const sheet: Shape = (x, y) => {
    const [u, v] = place(x, y);
    // Shares are turned into scene units by the lengths of two sides, since `paint` needs
    // distances. The largest of the four is negative only inside all sides.
    return Math.max(-u * across, (u - 1) * across, -v * down, (v - 1) * down);
  };
  const writing = random.pick([print, ruledPaper, squaredPaper, worksheet])(random, ratio);

  const [dx, dy] = [random.between(-5, 5), random.between(-5, 5)];
  // The shadow is painted first, so only the soft, shifted rim that sticks out from under the
  // paper remains visible.
  scene.paint((x, y) => sheet(x - dx, y - dy), black, plain, { soft: 12, opacity: random.between(0, 0.5) });
  scene.paint(sheet, paper, (x, y) => {
    const [u, v] = place(x, y);
    // From shares to millimetres: at a ratio of 1.414 the lower end lies at 297.
    return writing(u * 210, v * 210 * ratio);
  });
}

/** Lines of words in paragraphs, in millimetres on a sheet 210 wide. */
function print(random: Random, ratio: number): Pattern {
  const pitch = random.between(5, 10);
  const seed = random.between(0, 1e6);
  const ink = random.between(0.15, 0.5);
  return (x, y) => {
    const row = Math.floor(y / pitch);
    // Writing fills the upper half of each row and keeps 18 mm away from every side; 192 below is
    // the same margin on the right.
    const inLine = y / pitch - row < 0.5 && y > 18 && y < 210 * ratio - 18;
    // About a quarter of the rows end early, somewhere from 60 to 190 mm, like the last lines of
    // paragraphs. One in ten stays empty.
    const end = hash(row, 0, seed) < 0.25 ? 60 + 130 * hash(row, 1, seed) : 192;
    if (!inLine || x < 18 || x > end || hash(row, 2, seed) < 0.1) return 1;
    const letter = Math.floor(x / (pitch * 0.45));
    // Within a letter, cells of 0.8 mm are inked or not, about 55% of them. Some 15% of the
    // letters are left out as gaps.
    const stroke = hash(Math.floor(x / 0.8), Math.floor(y / 0.8), seed);
    return hash(letter, row, seed) > 0.15 && stroke > 0.45 ? ink : 1;
  };
}

function ruledPaper(random: Random, ratio: number): Pattern {
  const words = print(random, ratio);
  const written = random.between(0.2, 1) * 210 * ratio;
  // The two factors multiply, so writing that crosses a rule gets darker still. Below `written`
  // only the rules go on.
  return (x, y) => (y % 9 < 0.6 ? 0.75 : 1) * (y < written ? words(x, y) : 1);
}

function squaredPaper(random: Random): Pattern {
  const square = random.pick([5, 10]);
  return (x, y) => (x % square < 0.5 || y % square < 0.5 ? 0.78 : 1);
}

/** Print with a frame around it and a dark picture. */
function worksheet(random: Random, ratio: number): Pattern {
  const words = print(random, ratio);
  const tall = 210 * ratio;
  const frame = box([105, tall / 2], 95, tall / 2 - 10, 0);
  const picture = box([random.between(60, 150), random.between(0.3, 0.7) * tall], 35, 25, 0);
  const dark = random.between(0.3, 0.8);
  // The picture wins over the frame and the words. The frame is a band 0.4 mm to either side of
  // the box's outline, which runs from 10 to 200 mm across.
  return (x, y) => (picture(x, y) < 0 ? dark : Math.abs(frame(x, y)) < 0.4 ? 0.3 : words(x, y));
}

/** Wood, checked cloth, stone or a plain top. */
function deskPattern(random: Random, strength: number): Pattern {
  const [angle, seed] = [random.between(0, 3.1), random.between(0, 1e6)];
  const [c, s] = [Math.cos(angle), Math.sin(angle)];
  const patterns: Pattern[] = [
    (x, y) => smoothNoise(x / 150, y / 5, seed) + (Math.abs(y % 190) < 2 ? -1.5 : 0),
    (x, y) => Math.sign(Math.sin(x / 12)) * 0.5 + Math.sign(Math.sin(y / 12)) * 0.5,
    (x, y) => smoothNoise(x / 40, y / 40, seed) + smoothNoise(x / 6, y / 6, seed),
    () => 0,
  ];
  const pattern = random.pick(patterns);
  // Turns the coordinates so that the pattern runs at an angle. The checked cloth gives -1, 0 or
  // 1, so a strength of 0.15 means 0.85 to 1.15 of the colour.
  return (x, y) => 1 + strength * pattern(c * x + s * y, c * y - s * x);
}

/** Books, boxes, notes and phones, and among them cups. */
function layThings(scene: Scene, random: Random, count: number) {
  for (let thing = 0; thing < count; thing++) {
    // These are half sizes: a thing is 50 to 340 units long on each side.
    const [wide, tall] = [random.between(25, 170), random.between(25, 170)];
    const shape = box(random.point(scene), wide, tall, random.between(0, 3.1));
    scene.paint(shape, black, plain, { soft: 14, opacity: 0.3 });
    scene.paint(shape, random.pick(things), deskPattern(random, 0.08));
  }
  layCup(scene, random);
}

/** Something only a little larger than the page, right under it. */
function layFolder(scene: Scene, random: Random, corners: Quad) {
  const folder = corners.map(([x, y], index): Point => {
    // Each corner moves away from the opposite one by 3 to 12% of the diagonal, which leaves a
    // narrow rim around the page, with borders much like the page's own.
    const [ox, oy] = corners[(index + 2) % 4] ?? [x, y];
    const more = random.between(0.03, 0.12);
    return [x + (x - ox) * more, y + (y - oy) * more];
  }) as Quad;
  const toFolder = invert(squareOnto(folder));
  const size = distance(folder[0], folder[2]) / 2;
  const shape: Shape = (x, y) => {
    const [u, v] = project(toFolder, x, y);
    return size * Math.max(-u, u - 1, -v, v - 1);
  };
  scene.paint(shape, random.pick(things));
}

function layCup(scene: Scene, random: Random) {
  const center = random.point(scene);
  const size = random.between(30, 70);
  // Two discs, the smaller inside the larger: rim and contents.
  scene.paint(stick(center, center, size), random.pick(things));
  scene.paint(stick(center, center, size * 0.8), random.pick(things));
}

function layPen(scene: Scene, random: Random) {
  const [from, angle, size] = [random.point(scene), random.between(0, 6.3), random.between(100, 220)];
  const to: Point = [from[0] + size * Math.cos(angle), from[1] + size * Math.sin(angle)];
  scene.paint(stick(from, to, random.between(4, 8)), random.pick(things));
}

/** Fingers that come from outside and hold one side of the page. */
function layHand(scene: Scene, random: Random, corners: Quad) {
  const side = Math.floor(random.between(0, 4));
  const [[ax, ay], [bx, by]] = [corners[side] ?? corners[0], corners[(side + 1) % 4] ?? corners[0]];
  const size = Math.hypot(bx - ax, by - ay);
  const [ux, uy] = [(bx - ax) / size, (by - ay) / size];
  const skin = random.pick(skins);
  const middle = random.between(0.15, 0.85) * size;
  // Goes along the side and then at right angles to it. As the corners run clockwise with y
  // pointing down, a positive `inwards` leads into the page and a negative one out of it.
  const at = (along: number, inwards: number): Point => [
    ax + ux * along - uy * inwards,
    ay + uy * along + ux * inwards,
  ];
  scene.paint(stick(at(middle, -75), at(middle + random.between(-200, 200), -500), 45), skin);
  // The fingers are 22 units apart with a radius of 11, so they just touch and together are about
  // as wide as the arm. Slightly different shades keep them distinguishable.
  for (const finger of [-33, -11, 11, 33]) {
    const tip = at(middle + finger, random.between(15, 50));
    scene.paint(stick(at(middle + finger, -70), tip, 11), shade(skin, random.between(0.88, 1)));
  }
}

/** Lights the scene and takes it with a small, noisy camera. */
function takePicture(scene: Scene, random: Random, shadows = false): Picture {
  const { pixelsWide, pixelsHigh, colors } = scene;
  if (shadows) {
    for (let count = 0; count < 2; count++) {
      const [from, to] = [random.point(scene), random.point(scene)];
      const look = { soft: random.between(8, 120), opacity: random.between(0.2, 0.5) };
      // Shadows are painted into the scene itself, so taking a second picture of the same scene
      // would darken it again.
      scene.paint(stick(from, to, random.between(60, 220)), black, plain, look);
    }
  }
  // `bell` has a spread of about 1, so `noise` is roughly the usual error in brightness levels.
  // The noise is drawn last, after the whole layout, which therefore stays the same for a seed
  // whatever `longSide` is.
  const [exposure, noise, angle] = [random.between(0.7, 1.03), random.between(1, 5), random.between(0, 6.3)];
  const slope = shadows ? random.between(0.2, 0.5) : 0.08;

  const data = new Uint8ClampedArray(pixelsWide * pixelsHigh * 4);
  for (let y = 0, index = 0; y < pixelsHigh; y++) {
    for (let x = 0; x < pixelsWide; x++, index++) {
      const [dx, dy] = [x / pixelsWide - 0.5, y / pixelsHigh - 0.5];
      // The middle gets the plain exposure. One side is brighter than the other by `slope`, and
      // the last term darkens the corners, where it is 0.25 * 0.5, by an eighth.
      const light =
        exposure * (1 + slope * (dx * Math.cos(angle) + dy * Math.sin(angle)) - 0.25 * (dx * dx + dy * dy));
      for (let channel = 0; channel < 3; channel++) {
        // The array rounds and clamps to 0 to 255. Until here colours are floats and may exceed
        // 255, as a lightened paper colour does.
        data[4 * index + channel] = (colors[3 * index + channel] ?? 0) * light + noise * random.bell();
      }
      data[4 * index + 3] = 255;
    }
  }
  return { width: pixelsWide, height: pixelsHigh, data };
}

/** A place to paint on, 1,000 by 750 units, standing or lying, whatever its size in pixels. */
function createScene(random: Random, longSide: number) {
  const [width, height] = random.chance(0.6) ? [750, 1000] : [1000, 750];
  const scale = longSide / 1000;
  const [pixelsWide, pixelsHigh] = [Math.round(width * scale), Math.round(height * scale)];
  const colors = new Float32Array(3 * pixelsWide * pixelsHigh);

  function paint(shape: Shape, color: Color, pattern = plain, { soft = 1 / scale, opacity = 1 } = {}) {
    for (let py = 0; py < pixelsHigh; py++) {
      for (let px = 0; px < pixelsWide; px++) {
        const [x, y] = [(px + 0.5) / scale, (py + 0.5) / scale];
        const away = shape(x, y);
        // Half covered on the border itself, fading over a width of `soft`: with 12, from nothing
        // 6 units outside to full 6 units inside. The default is one pixel, which smooths the
        // edges.
        const cover = opacity * Math.min(1, 0.5 - away / soft);
        // A pixel 101 units away at a scale of 0.8 skips 40 pixels, and the loop adds one more. A
        // shape that overstates its distance more than about twofold would lose parts here.
        if (cover <= 0) {
          // Nothing can be nearer than the shape: leap over half the way to it.
          px += Math.trunc(((away - soft / 2) * scale) / 2);
          continue;
        }
        const brightness = pattern(x, y);
        const index = 3 * (py * pixelsWide + px);
        for (let channel = 0; channel < 3; channel++) {
          const before = colors[index + channel] ?? 0;
          colors[index + channel] = before + cover * ((color[channel] ?? 0) * brightness - before);
        }
      }
    }
  }

  const toPixels = ([x, y]: Point): Point => [x * scale, y * scale];
  return { width, height, pixelsWide, pixelsHigh, colors, paint, toPixels };
}

const black: Color = [0, 0, 0];
const plain: Pattern = () => 1;
/**
 * Far inside at every point, so the cover is full however soft the edge.
 */
const everywhere: Shape = () => -1e9;

const shade = (color: Color, by: number) => color.map((value) => value * by) as Color;

function box([cx, cy]: Point, halfWidth: number, halfHeight: number, angle: number): Shape {
  const [c, s] = [Math.cos(angle), Math.sin(angle)];
  return (x, y) => {
    const [dx, dy] = [x - cx, y - cy];
    return Math.max(Math.abs(c * dx + s * dy) - halfWidth, Math.abs(c * dy - s * dx) - halfHeight);
  };
}

/** All that is near a straight line: a finger, a pen, or a disc if the line has no length. */
function stick([ax, ay]: Point, [bx, by]: Point, radius: number): Shape {
  const [lx, ly] = [bx - ax, by - ay];
  // For a line without length this avoids 0 / 0; `along` is then 0 and a disc remains.
  const square = lx * lx + ly * ly || 1;
  return (x, y) => {
    // Held between 0 and 1, so beyond an end the distance is taken to that end, which makes it
    // round.
    const along = Math.min(1, Math.max(0, ((x - ax) * lx + (y - ay) * ly) / square));
    return Math.hypot(x - ax - along * lx, y - ay - along * ly) - radius;
  };
}

/**
 * The inverse without the division by the determinant: a perspective stays the same when all nine
 * numbers share a factor.
 */
function invert([a, b, c, d, e, f, g, h, i]: Perspective): Perspective {
  return [
    e * i - f * h,
    c * h - b * i,
    b * f - c * e,
    f * g - d * i,
    a * i - c * g,
    c * d - a * f,
    d * h - e * g,
    b * g - a * h,
    a * e - b * d,
  ];
}

/** Between -1 and 1, the same for the same place, without steps. */
function smoothNoise(x: number, y: number, seed: number) {
  const [left, top] = [Math.floor(x), Math.floor(y)];
  const [u, v] = [x - left, y - top];
  // Blends the hashes of the four surrounding whole-numbered places by nearness, so neighbouring
  // squares agree along their common side.
  const upper = hash(left, top, seed) * (1 - u) + hash(left + 1, top, seed) * u;
  const lower = hash(left, top + 1, seed) * (1 - u) + hash(left + 1, top + 1, seed) * u;
  return 2 * (upper * (1 - v) + lower * v) - 1;
}

/** A number from 0 to 1 that looks like chance, but belongs to its place. */
function hash(x: number, y: number, seed: number) {
  // `Math.imul` drops fractions, so callers round places down first, and seeds that differ only
  // after the point are the same seed.
  let bits = Math.imul(x, 0x9e3779b1) + Math.imul(y, 0x85ebca77) + Math.imul(seed, 0xc2b2ae3d);
  bits = Math.imul(bits ^ (bits >>> 16), 0x7feb352d);
  bits = Math.imul(bits ^ (bits >>> 15), 0x846ca68b);
  // The shift by 0 makes the bits unsigned, and the result stays below 1. `pick` relies on that,
  // or it could reach past the end of its list.
  return ((bits ^ (bits >>> 16)) >>> 0) / 2 ** 32;
}

/** The same numbers in the same order for the same seed. */
function createRandom(seed: number) {
  let count = 0;
  // Adding 1 keeps seed 0 from starting with hash(0, 0, 0), which is exactly 0.
  const next = () => hash(count++, 0, seed + 1);
  const between = (low: number, high: number) => low + next() * (high - low);
  return {
    between,
    chance: (share: number) => next() < share,
    pick: <Item>(items: Item[]) => items[Math.floor(next() * items.length)] as Item,
    point: ({ width, height }: { width: number; height: number }): Point => [
      between(0, width),
      between(0, height),
    ],
    /** Most often near 0, seldom beyond 2 on either side. */
    bell: () => (next() + next() + next() + next() - 2) * 1.7,
  };
}
