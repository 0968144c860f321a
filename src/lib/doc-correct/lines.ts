import type { Edges } from './edges';
import type { Point } from './geometry';

/**
 * A straight line, by the direction across it in radians and its distance that way from the picture's middle, from
 * which all points count here.
 */
export interface Line {
  angle: number;
  distance: number;
}

const angles = 180;
const angleStep = Math.PI / angles;
/** How far the direction of a border may be off at one pixel, in steps. */
const leeway = 6;

/** The lines along which most borders lie: each pixel of a border votes for those that could pass through it. */
export function findLines({ width, height, strength, direction }: Edges, count: number): Line[] {
  const reach = Math.ceil(Math.hypot(width, height) / 2);
  const distances = 2 * reach + 1;
  const votes = new Float32Array(angles * distances);
  for (let index = 0; index < strength.length; index++) {
    const weight = strength[index] ?? 0;
    if (weight < 0.2) continue;
    const [x, y] = [(index % width) + 0.5 - width / 2, Math.floor(index / width) + 0.5 - height / 2];
    const likeliest = Math.round((direction[index] ?? 0) / angleStep);
    for (let step = likeliest - leeway; step <= likeliest + leeway; step++) {
      const angle = (step + 2 * angles) % angles;
      const distance = x * Math.cos(angle * angleStep) + y * Math.sin(angle * angleStep);
      const cell = angle * distances + Math.round(distance) + reach;
      votes[cell] = (votes[cell] ?? 0) + weight;
    }
  }

  const lines: Line[] = [];
  const popular = [...votes.keys()].filter((cell) => (votes[cell] ?? 0) > Math.min(width, height) / 15);
  for (const cell of popular.sort((a, b) => (votes[b] ?? 0) - (votes[a] ?? 0))) {
    const line = { angle: Math.floor(cell / distances) * angleStep, distance: (cell % distances) - reach };
    if (lines.every((other) => turnBetween(line, other) > 0.07 || gapBetween(line, other) > 5))
      lines.push(line);
    if (lines.length === count) break;
  }
  return lines;
}

/** From 0 for parallel lines to a quarter turn. */
export const turnBetween = (a: Line, b: Line) => Math.asin(Math.abs(Math.sin(a.angle - b.angle)));

/** How far apart two nearly parallel lines are at the picture's middle. */
export function gapBetween(a: Line, b: Line) {
  // Half a turn on, a line's distance counts the other way.
  const sameWay = Math.cos(a.angle - b.angle) > 0;
  return Math.abs(sameWay ? a.distance - b.distance : a.distance + b.distance);
}

export function crossing(a: Line, b: Line): Point {
  const turn = Math.sin(b.angle - a.angle);
  return [
    (a.distance * Math.sin(b.angle) - b.distance * Math.sin(a.angle)) / turn,
    (b.distance * Math.cos(a.angle) - a.distance * Math.cos(b.angle)) / turn,
  ];
}

/** How far along a line a point lies. */
export const placeOn = ({ angle }: Line, [x, y]: Point) => y * Math.cos(angle) - x * Math.sin(angle);

/** The border next to one place on a line, if any runs the line's way. */
export function borderAt(
  { width, height, strength, direction }: Edges,
  line: Line,
  place: number,
  reach = 2,
) {
  const [across, down] = [Math.cos(line.angle), Math.sin(line.angle)];
  const found = { strength: 0, offset: 0 };
  for (let offset = -reach; offset <= reach; offset++) {
    const x = Math.floor(width / 2 + across * (line.distance + offset) - down * place);
    const y = Math.floor(height / 2 + down * (line.distance + offset) + across * place);
    if (x < 0 || y < 0 || x >= width || y >= height) continue;
    const index = y * width + x;
    const here = strength[index] ?? 0;
    if (here <= found.strength) continue;
    if (Math.abs(Math.cos((direction[index] ?? 0) - line.angle)) < 0.94) continue;
    found.strength = here;
    found.offset = across * (x + 0.5 - width / 2) + down * (y + 0.5 - height / 2) - line.distance;
  }
  return found;
}

/** Lays a line anew through the borders next to it between two of its places. */
export function fit(line: Line, edges: Edges, from: number, to: number): Line {
  // Least squares: the offset that grows evenly along the line and is least wrong.
  let [weights, places, offsets, squares, products] = [1e-9, 0, 0, 0, 0];
  const middle = (from + to) / 2;
  for (let place = from; place <= to; place++) {
    const { strength, offset } = borderAt(edges, line, place, 4);
    const along = place - middle;
    weights += strength;
    places += strength * along;
    offsets += strength * offset;
    squares += strength * along * along;
    products += strength * along * offset;
  }
  const spread = weights * squares - places * places;
  const slope = spread > 1 ? (weights * products - places * offsets) / spread : 0;
  const offset = (offsets - slope * places) / weights - slope * middle;
  const turn = -Math.atan(slope);
  return { angle: line.angle + turn, distance: (line.distance + offset) * Math.cos(turn) };
}
