import { distance, isConvex, project, squareOnto, type Picture, type Point, type Quad } from './geometry';

/** Lays what four corners enclose out as an upright rectangle of these proportions. Fails where they cross over. */
export function straighten(picture: Picture, corners: Quad, proportion: number): Picture {
  if (!isConvex(corners)) throw new Error('The corners enclose no page');
  const { width, height } = sizeOf(corners, proportion);
  const data = new Uint8ClampedArray(4 * width * height);
  const perspective = squareOnto(corners);
  for (let row = 0, index = 0; row < height; row++) {
    for (let column = 0; column < width; column++, index += 4) {
      const [x, y] = project(perspective, (column + 0.5) / width, (row + 0.5) / height);
      mixPixels(picture, x - 0.5, y - 0.5, data, index);
    }
  }
  return { width, height, data };
}

/** How far phone cameras are from the picture, as it were, in long sides of it. */
const focalLength = 0.75;

/**
 * The height of a photographed page by its width. A page that leans back looks shorter than it is; how fast it grows
 * smaller tells how far it leans.
 */
export function proportionOf(corners: Quad, { width, height }: { width: number; height: number }) {
  const fromMiddle = corners.map(([x, y]): Point => [x - width / 2, y - height / 2]) as Quad;
  const [ax, bx, , ay, by, , az, bz] = squareOnto(fromMiddle);
  const depth = focalLength * Math.max(width, height);
  return Math.hypot(bx, by, bz * depth) / Math.hypot(ax, ay, az * depth);
}

/** As large as the page is in the picture where it is nearest. */
function sizeOf([a, b, c, d]: Quad, proportion: number) {
  const across = Math.max(distance(a, b), distance(d, c));
  const down = Math.max(distance(a, d), distance(b, c));
  // Corners that were placed by hand may belong to no page that a camera could see.
  const likely = Math.min((2 * down) / across, Math.max(down / across / 2, proportion));
  const width = Math.max(across, down / likely);
  return { width: Math.max(1, Math.round(width)), height: Math.max(1, Math.round(width * likely)) };
}

/** Mixes the four pixels around a point, each by its nearness. What lies beyond the picture is white. */
function mixPixels(
  { width, height, data }: Picture,
  x: number,
  y: number,
  into: Uint8ClampedArray,
  index: number,
) {
  const left = Math.floor(x);
  const top = Math.floor(y);
  into[index + 3] = 255;
  if (left < -1 || top < -1 || left >= width || top >= height) {
    into[index] = into[index + 1] = into[index + 2] = 255;
    return;
  }
  const toRight = x - left;
  const toBottom = y - top;
  const upper = Math.max(0, top) * width;
  const lower = Math.min(top + 1, height - 1) * width;
  const near = Math.max(0, left);
  const far = Math.min(left + 1, width - 1);
  for (let channel = 0; channel < 3; channel++) {
    const a = data[4 * (upper + near) + channel] ?? 0;
    const b = data[4 * (upper + far) + channel] ?? 0;
    const c = data[4 * (lower + near) + channel] ?? 0;
    const d = data[4 * (lower + far) + channel] ?? 0;
    const above = a + (b - a) * toRight;
    const below = c + (d - c) * toRight;
    into[index + channel] = above + (below - above) * toBottom;
  }
}
