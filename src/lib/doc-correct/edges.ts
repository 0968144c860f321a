import type { Picture } from './geometry';

/** The borders between areas of a picture, one value a pixel. */
export interface Edges {
  width: number;
  height: number;
  /** From 0, no border, to 1. */
  strength: Float32Array;
  /** Where it gets brighter, in radians. */
  direction: Float32Array;
}

/** A picture's red, green and blue, each in an array of its own. */
export interface Channels {
  width: number;
  height: number;
  planes: Float32Array[];
}

/** Averages squares of pixels into one, which also quiets the camera's noise. */
export function shrink({ width, height, data }: Picture, square: number): Channels {
  const [smallWidth, smallHeight] = [Math.floor(width / square), Math.floor(height / square)];
  const planes = [0, 1, 2].map(() => new Float32Array(smallWidth * smallHeight));
  const [red, green, blue] = planes as [Float32Array, Float32Array, Float32Array];
  const share = 1 / (square * square);
  for (let y = 0; y < smallHeight * square; y++) {
    const row = Math.floor(y / square) * smallWidth;
    for (let x = 0; x < smallWidth; x++) {
      let [r, g, b] = [0, 0, 0];
      let index = 4 * (y * width + x * square);
      for (let step = 0; step < square; step++, index += 4) {
        r += data[index] ?? 0;
        g += data[index + 1] ?? 0;
        b += data[index + 2] ?? 0;
      }
      red[row + x] = (red[row + x] ?? 0) + r * share;
      green[row + x] = (green[row + x] ?? 0) + g * share;
      blue[row + x] = (blue[row + x] ?? 0) + b * share;
    }
  }
  return { width: smallWidth, height: smallHeight, planes };
}

/** Takes away what is thinner than about twice the reach: first dark things such as writing, then bright ones. */
export function rubOutThinThings({ width, height, planes }: Channels, reach: number): Channels {
  const clean = (plane: Float32Array) =>
    [1, -1, -1, 1].reduce((result, sign) => spread(result, width, height, reach, sign), plane);
  return { width, height, planes: planes.map(clean) };
}

/** Gives each pixel the brightest value within reach, or the darkest if the sign is -1. */
function spread(plane: Float32Array, width: number, height: number, reach: number, sign: number) {
  const across = new Float32Array(plane.length);
  const both = new Float32Array(plane.length);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      let best = -Infinity;
      const end = Math.min(width - 1, x + reach);
      for (let near = Math.max(0, x - reach); near <= end; near++) {
        const value = sign * (plane[y * width + near] ?? 0);
        if (value > best) best = value;
      }
      across[y * width + x] = best;
    }
  }
  for (let y = 0; y < height; y++) {
    const start = Math.max(0, y - reach);
    const end = Math.min(height - 1, y + reach);
    for (let x = 0; x < width; x++) {
      let best = -Infinity;
      for (let near = start; near <= end; near++) {
        const value = across[near * width + x] ?? 0;
        if (value > best) best = value;
      }
      both[y * width + x] = sign * best;
    }
  }
  return both;
}

/** Blurs a little, or the steps of slanting borders would hide which way they run. */
export function soften({ width, height, planes }: Channels): Channels {
  const soft = (plane: Float32Array) => [1, width, 1, width].reduce(blur, plane);
  return { width, height, planes: planes.map(soft) };
}

/** Mixes each pixel with those a step before and after it: 1 for its neighbours in a row, a row's length for those in a column. */
function blur(plane: Float32Array, step: number) {
  const result = plane.slice();
  for (let index = step; index < plane.length - step; index++) {
    const around = (plane[index - step] ?? 0) + (plane[index + step] ?? 0);
    result[index] = (plane[index] ?? 0) / 2 + around / 4;
  }
  return result;
}

/** Finds where colours change, by the channel that changes most, and thins each border to its middle. */
export function findEdges({ width, height, planes }: Channels): Edges {
  const slope = new Float32Array(width * height);
  const direction = new Float32Array(width * height);
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const index = y * width + x;
      for (const plane of planes) {
        const dx = (plane[index + 1] ?? 0) - (plane[index - 1] ?? 0);
        const dy = (plane[index + width] ?? 0) - (plane[index - width] ?? 0);
        const change = Math.sqrt(dx * dx + dy * dy) / 2;
        if (change <= (slope[index] ?? 0)) continue;
        slope[index] = change;
        direction[index] = Math.atan2(dy, dx);
      }
    }
  }

  // A faint border counts on a plain desk, and not among the patterns of a busy one.
  const usual = slope.reduce((sum, value) => sum + value, 0) / slope.length;
  const strength = new Float32Array(width * height);
  for (let y = 3; y < height - 3; y++) {
    for (let x = 3; x < width - 3; x++) {
      const index = y * width + x;
      const here = slope[index] ?? 0;
      const angle = direction[index] ?? 0;
      const step = Math.round(Math.sin(angle)) * width + Math.round(Math.cos(angle));
      const isMiddle = here >= (slope[index + step] ?? 0) && here > (slope[index - step] ?? 0);
      if (isMiddle) strength[index] = here / (here + usual + 1);
    }
  }
  return { width, height, strength, direction };
}
