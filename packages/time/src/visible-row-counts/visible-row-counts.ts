/** The number of rows on a tile. */
const most = 4;

/**
 * Returns how many rows of two kinds fit on a tile. If there are too many, some of both are shown.
 */
export function visibleRowCounts(first: number, second: number): [first: number, second: number] {
  if (first + second <= most) return [first, second];
  if (first === 0 || second === 0) return [Math.min(first, most), Math.min(second, most)];
  if (first === 1) return [1, most - 1];
  return second === 1 ? [most - 1, 1] : [most / 2, most / 2];
}
