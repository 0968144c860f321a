import type { Channels, Edges } from './edges';
import { areaOf, isConvex, middleOf, type Point, type Quad } from './geometry';
import { borderAt, crossing, gapBetween, placeOn, turnBetween, type Line } from './lines';

/** Four lines that could be the sides of a page. */
export interface Outline {
  /** Each goes on into the next. */
  sides: [Line, Line, Line, Line];
  /** Where each side begins. */
  corners: Quad;
  /** How much like a page it looks; most pages have 0.6 to 1. */
  score: number;
}

interface Candidate extends Line {
  /** Running totals of the borders along the line, by which any stretch of it is judged at once. */
  totals: Float32Array;
}

/** Tries all fours of lines that could enclose a page, and gives the one that looks most like it. */
export function findOutline(lines: Line[], edges: Edges, areas: Channels): Outline | null {
  const shortSide = Math.min(edges.width, edges.height);
  const candidates = lines.map((line): Candidate => ({ ...line, totals: addUpBorders(line, edges) }));
  const opposites = candidates.flatMap((a, index) =>
    candidates
      .slice(index + 1)
      .filter((b) => turnBetween(a, b) < mostTurn && gapBetween(a, b) > 0.15 * shortSide)
      .map((b) => [a, b] as const),
  );

  let best: Outline | null = null;
  for (const [index, [a, c]] of opposites.entries()) {
    for (const [b, d] of opposites.slice(index + 1)) {
      if ([a, c].some((side) => turnBetween(side, b) < mostTurn || turnBetween(side, d) < mostTurn)) continue;
      const corners = cornersOf([a, b, c, d]);
      if (!couldBePage(corners, edges)) continue;
      const borders = [a, b, c, d].map((side, at) => judgeSide(side, corners[at]!, corners[(at + 1) % 4]!));
      const border = (Math.min(...borders) + borders.reduce((sum, value) => sum + value, 0) / 4) / 2;
      // Even the whitest page would not make up for so little border.
      if (border + 0.5 < (best?.score ?? 0)) continue;
      const white = contrast(corners, areas);
      if (white < leastContrast) continue;
      const score = border + white / 2;
      if (score > (best?.score ?? 0)) best = { sides: [a, b, c, d], corners, score };
    }
  }
  return best;
}

/** How far perspective turns opposite sides towards each other, and neighbours at least stand apart, in radians. */
const mostTurn = 0.7;

/** A pale desk may be whiter than a page, but not by much: that is how the page around a picture is. */
const leastContrast = -0.08;

export const cornersOf = ([a, b, c, d]: Outline['sides']): Quad => [
  crossing(d, a),
  crossing(a, b),
  crossing(b, c),
  crossing(c, d),
];

/** Whether four corners lie in the picture, go round without crossing over, and enclose enough of it. */
function couldBePage(corners: Quad, { width, height }: Edges) {
  if (corners.some(([x, y]) => Math.abs(x) > width / 2 + 3 || Math.abs(y) > height / 2 + 3)) return false;
  return isConvex(corners) && areaOf(corners) > 0.08 * width * height;
}

function addUpBorders(line: Line, edges: Edges) {
  const reach = Math.ceil(Math.hypot(edges.width, edges.height) / 2);
  const totals = new Float32Array(2 * reach + 1);
  for (let index = 1; index < totals.length; index++) {
    totals[index] = (totals[index - 1] ?? 0) + borderAt(edges, line, index - reach).strength;
  }
  return totals;
}

/** A side has a border from corner to corner, from 0 to 1, that does not go on beyond them. */
function judgeSide(side: Candidate, corner: Point, next: Point) {
  const [from, to] = [placeOn(side, corner), placeOn(side, next)].sort((a, b) => a - b) as [number, number];
  const more = 0.15 * (to - from);
  const beyond = averageBorder(side, from - more - 3, from - 3) + averageBorder(side, to + 3, to + more + 3);
  return averageBorder(side, from, to) - 0.15 * beyond;
}

function averageBorder({ totals }: Candidate, from: number, to: number) {
  const upTo = (place: number) => {
    const index = Math.round(place + totals.length / 2);
    return totals[Math.min(totals.length - 1, Math.max(0, index))] ?? 0;
  };
  return (upTo(to) - upTo(from)) / (to - from);
}

/** How much whiter it is just inside the corners than just outside, from -1 to 1. */
function contrast(corners: Quad, areas: Channels) {
  const inside = whitenessAround(corners, 0.97, areas);
  const outside = whitenessAround(corners, 1.03, areas);
  return (inside - outside) / (inside + outside + 1);
}

/** The mean of each pixel's darkest colour along an outline that is drawn a little smaller or larger. */
function whitenessAround(corners: Quad, size: number, { width, height, planes }: Channels) {
  const middle = middleOf(corners);
  let [sum, count] = [0, 0];
  for (const [index, [fromX, fromY]] of corners.entries()) {
    const [toX, toY] = corners[(index + 1) % 4]!;
    for (let part = 0.05; part < 1; part += 0.1) {
      const x = middle[0] + size * (fromX + part * (toX - fromX) - middle[0]);
      const y = middle[1] + size * (fromY + part * (toY - fromY) - middle[1]);
      const [column, row] = [Math.floor(x + width / 2), Math.floor(y + height / 2)];
      if (column < 0 || row < 0 || column >= width || row >= height) continue;
      sum += Math.min(...planes.map((plane) => plane[row * width + column]!));
      count++;
    }
  }
  return count > 0 ? sum / count : 0;
}
