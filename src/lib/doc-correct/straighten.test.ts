import { drawPage } from './drawn-photo';
import { project, squareOnto, type Quad } from './geometry';
import { proportionOf, straighten } from './straighten';

/** Its red grows to the right and its green downwards, so that each pixel tells where it was. */
const width = 200;
const height = 100;
const map = { width, height, data: new Uint8ClampedArray(4 * width * height) };
for (let index = 0; index < width * height; index++) {
  map.data.set([index % width, Math.floor(index / width), 0, 255], 4 * index);
}

test('each place of the page comes from where the camera saw it', () => {
  const corners: Quad = [
    [40, 10],
    [150, 20],
    [190, 90],
    [10, 80],
  ];
  const page = straighten(map, corners, 0.5);
  expect(page.width / page.height).toBeCloseTo(2, 1);
  for (const [u, v] of [
    [0.02, 0.02],
    [0.98, 0.02],
    [0.98, 0.98],
    [0.02, 0.98],
    [0.5, 0.5],
    [0.3, 0.8],
  ] as const) {
    const start = 4 * (Math.floor(v * page.height) * page.width + Math.floor(u * page.width));
    const [x, y] = project(squareOnto(corners), u, v);
    expect(Math.abs(page.data[start]! - x)).toBeLessThan(2);
    expect(Math.abs(page.data[start + 1]! - y)).toBeLessThan(2);
  }
});

test('what lies beyond the photo is white', () => {
  const { data } = straighten(
    map,
    [
      [-50, -25],
      [200, -25],
      [200, 100],
      [-50, 100],
    ],
    0.5,
  );
  expect([...data.slice(0, 4)]).toEqual([255, 255, 255, 255]);
  expect([...data.slice(-4)]).toEqual([199, 99, 0, 255]);
});

test('a page that leans back gets its own proportions', () => {
  const errors = Array.from({ length: 50 }, (_, seed) => {
    const { picture, corners, ratio } = drawPage(seed, {}, 40);
    return Math.abs(proportionOf(corners, picture) / ratio - 1);
  });
  expect(errors.sort((a, b) => a - b)[44]).toBeLessThan(0.1);
});

test('corners placed by hand make a picture of sound size, or fail', () => {
  const steep: Quad = [
    [99, 0],
    [101, 0],
    [200, 100],
    [0, 100],
  ];
  const { width: across, height: down } = straighten(map, steep, proportionOf(steep, map));
  expect(Math.max(across, down)).toBeLessThanOrEqual(400);
  const [a, b, c, d] = steep;
  expect(() => straighten(map, [a, c, b, d], 1)).toThrow('The corners enclose no page');
  expect(() => straighten(map, [a, a, a, a], 1)).toThrow('The corners enclose no page');
});
