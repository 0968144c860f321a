/** Pixels as a canvas gives them: red, green, blue and alpha, row by row. */
export interface Picture {
  width: number;
  height: number;
  data: Uint8ClampedArray<ArrayBuffer>;
}

export type Point = [x: number, y: number];

/** Corners in the order top left, top right, bottom right, bottom left. */
export type Quad = [Point, Point, Point, Point];

/** Nine numbers, row by row, that carry points from one plane into another as a camera sees it. */
export type Perspective = [number, number, number, number, number, number, number, number, number];

export function project(by: Perspective, x: number, y: number): Point {
  const depth = by[6] * x + by[7] * y + by[8];
  return [(by[0] * x + by[1] * y + by[2]) / depth, (by[3] * x + by[4] * y + by[5]) / depth];
}

/** The perspective that lays the square from (0, 0) to (1, 1) onto four corners. */
export function squareOnto([[x0, y0], [x1, y1], [x2, y2], [x3, y3]]: Quad): Perspective {
  const [ax, ay, bx, by] = [x1 - x2, y1 - y2, x3 - x2, y3 - y2];
  const [sx, sy] = [x0 - x1 + x2 - x3, y0 - y1 + y2 - y3];
  const area = ax * by - bx * ay;
  const g = (sx * by - bx * sy) / area;
  const h = (ax * sy - sx * ay) / area;
  return [x1 - x0 + g * x1, x3 - x0 + h * x3, x0, y1 - y0 + g * y1, y3 - y0 + h * y3, y0, g, h, 1];
}

export const distance = ([ax, ay]: Point, [bx, by]: Point) => Math.hypot(ax - bx, ay - by);

export const middleOf = (quad: Quad): Point => [
  quad.reduce((sum, [x]) => sum + x / 4, 0),
  quad.reduce((sum, [, y]) => sum + y / 4, 0),
];

/** Twice the area of the triangle of a corner and its neighbours; below zero where the corners run anticlockwise. */
function turnAt(quad: Quad, index: number) {
  const [[ax, ay], [bx, by], [cx, cy]] = [quad[(index + 3) % 4]!, quad[index]!, quad[(index + 1) % 4]!];
  return (bx - ax) * (cy - by) - (by - ay) * (cx - bx);
}

export function isConvex(quad: Quad) {
  const turns = [0, 1, 2, 3].map((index) => turnAt(quad, index));
  return turns.every((turn) => turn > 0) || turns.every((turn) => turn < 0);
}

export const areaOf = (quad: Quad) => Math.abs(turnAt(quad, 0) + turnAt(quad, 2)) / 2;

/** Clockwise, beginning with the corner nearest to the picture's top left. */
export function inOrder(quad: Quad): Quad {
  const [a, b, c, d] = quad;
  const clockwise: Quad = turnAt(quad, 0) > 0 ? quad : [d, c, b, a];
  const sums = clockwise.map(([x, y]) => x + y);
  const first = sums.indexOf(Math.min(...sums));
  return [...clockwise.slice(first), ...clockwise.slice(0, first)] as Quad;
}
