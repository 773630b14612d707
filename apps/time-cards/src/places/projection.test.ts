import { expect, test } from 'vitest';
import { project, scaleBarLength } from './projection';

const at = (latitude: number, longitude: number) => ({ latitude, longitude });

test('The map has north at the top, keeps distances in proportion and merges nearby punches', () => {
  const { width, markers } = project([
    at(40, -83),
    at(40.01, -83),
    at(40, -82.98),
    at(40.00001, -83),
  ]);
  // 0.02 degrees of longitude at that latitude, in metres.
  expect(width / 1.2).toBeCloseTo(1705, -1);
  const [west, north, east] = markers.map(({ x, y, spots }) => ({
    x: Math.round(x),
    y: Math.round(y),
    count: spots.length,
  }));
  expect(west!.count).toBe(2);
  expect(markers).toHaveLength(3);
  expect(north!.y).toBeLessThan(west!.y);
  expect(east!.x - west!.x).toBeCloseTo(84, 0);
});

test.each([
  [200, 50],
  [1705, 200],
  [42_000, 10_000],
])('A map that is %d meters wide has a scale bar of %d meters', (width, scale) => {
  expect(scaleBarLength(width)).toBe(scale);
});

test('A single location is in the middle of the map', () => {
  expect(project([at(40, -83)]).markers).toMatchObject([
    { x: expect.closeTo(50), y: expect.closeTo(50) },
  ]);
});
