import { moved, toggled, whole } from './zoom';

const frame = { width: 200, height: 100 };
const at = (...points: [number, number][]) => points.map(([x, y]) => ({ x, y }));

test.each([
  ['a picture that is whole stays where it is', whole, at([0, 0]), at([50, 9]), whole],
  [
    'a large one follows a finger',
    { scale: 2, x: 0, y: 0 },
    at([0, 0]),
    at([30, -9]),
    { scale: 2, x: 30, y: -9 },
  ],
  [
    'but not beyond its edge',
    { scale: 2, x: 0, y: 0 },
    at([0, 0]),
    at([300, 99]),
    { scale: 2, x: 100, y: 50 },
  ],
  [
    'two fingers enlarge what lies between them',
    whole,
    at([40, 0], [60, 0]),
    at([30, 0], [70, 0]),
    { scale: 2, x: -50, y: 0 },
  ],
  ['up to three times', whole, at([-1, 0], [1, 0]), at([-90, 0], [90, 0]), { scale: 3, x: 0, y: 0 }],
  ['and never make it smaller than its frame', whole, at([-90, 0], [90, 0]), at([-9, 0], [9, 0]), whole],
])('%s', (_, place, from, to, expected) => {
  const { scale, x, y } = moved(place, from, to, frame);
  // Plain zeros, whatever their sign.
  expect({ scale, x: x + 0, y: y + 0 }).toEqual(expected);
});

test('two taps enlarge the place where they fall, and two more show all again', () => {
  const large = toggled(whole, { x: 20, y: 10 }, frame);
  expect(large).toEqual({ scale: 3, x: -40, y: -20 });
  expect(toggled(large, { x: 5, y: 5 }, frame)).toEqual(whole);
});
