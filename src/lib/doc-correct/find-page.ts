import { findEdges, rubOutThinThings, shrink, soften, type Edges } from './edges';
import { areaOf, inOrder, type Picture, type Point, type Quad } from './geometry';
import { findLines, fit, placeOn } from './lines';
import { cornersOf, findOutline, type Outline } from './outline';

/** The long side of the small copy in which pages are looked for. */
const smallSide = 400;
/** Desks, cloths and print seen from close by reach 0.5. */
const leastScore = 0.54;

/** Finds the corners of a photographed page and the share of the picture that it covers, or null without a page. */
export function findPage(picture: Picture): { points: Quad; coverage: number } | null {
  const square = Math.max(1, Math.round(Math.max(picture.width, picture.height) / smallSide));
  const small = soften(shrink(picture, square));
  // Without its writing, a page has no stronger borders than its own.
  const areas = soften(rubOutThinThings(small, 3));
  const edges = findEdges(areas);
  const outline = findOutline(findLines(edges, 40), edges, areas);
  if (!outline || outline.score < leastScore) return null;

  const corners = straightenSides(outline, findEdges(small));
  const { width, height } = edges;
  const toPicture = ([x, y]: Point): Point => [(x + width / 2) * square, (y + height / 2) * square];
  return { points: inOrder(corners).map(toPicture) as Quad, coverage: areaOf(corners) / (width * height) };
}

/** Lays the sides exactly along the borders of the page, of which the lines are only the nearest whole step. */
function straightenSides({ sides, corners }: Outline, edges: Edges): Quad {
  const fitted = sides.map((side, index) => {
    const ends = [corners[index]!, corners[(index + 1) % 4]!].map((corner) => placeOn(side, corner));
    const [from, to] = [Math.min(...ends), Math.max(...ends)];
    return fit(fit(side, edges, from, to), edges, from, to);
  });
  return cornersOf(fitted as Outline['sides']);
}
