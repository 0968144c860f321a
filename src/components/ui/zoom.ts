export interface Point {
  x: number;
  y: number;
}

/** How a picture lies in its frame: how much larger, and how far from the middle. */
interface Place extends Point {
  scale: number;
}

export const whole: Place = { scale: 1, x: 0, y: 0 };

const largest = 3;

const middle = ([one = whole, other = one]: readonly Point[]): Point => ({
  x: (one.x + other.x) / 2,
  y: (one.y + other.y) / 2,
});

const spread = ([one = whole, other = one]: readonly Point[]) => Math.hypot(one.x - other.x, one.y - other.y);

/** The picture after one or two fingers have moved: what lay under them still does. They count from the frame's middle. */
export function moved(
  place: Place,
  from: readonly Point[],
  to: readonly Point[],
  frame: { width: number; height: number },
): Place {
  const growth = from.length > 1 && to.length > 1 ? spread(to) / Math.max(spread(from), 1) : 1;
  const scale = Math.min(largest, Math.max(1, place.scale * growth));
  const start = middle(from);
  const end = middle(to);
  const along = (axis: 'x' | 'y', length: number) => {
    const most = ((scale - 1) * length) / 2;
    const shift = end[axis] - ((start[axis] - place[axis]) * scale) / place.scale;
    return Math.min(most, Math.max(-most, shift));
  };
  return { scale, x: along('x', frame.width), y: along('y', frame.height) };
}

/** Two quick taps enlarge the picture where they fall, or show it whole again. */
export function toggled(place: Place, at: Point, frame: { width: number; height: number }): Place {
  if (place.scale > 1) return whole;
  const apart = (distance: number) => [
    { x: at.x - distance, y: at.y },
    { x: at.x + distance, y: at.y },
  ];
  return moved(whole, apart(10), apart(10 * largest), frame);
}
