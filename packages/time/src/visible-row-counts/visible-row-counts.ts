/** On a tile. */
const most = 4;

/** How many of two kinds of rows there is room for: all of them, or some of both. */
export function visibleRowCounts(first: number, second: number): [first: number, second: number] {
  if (first + second <= most) return [first, second];
  if (first === 0 || second === 0) return [Math.min(first, most), Math.min(second, most)];
  if (first === 1) return [1, most - 1];
  return second === 1 ? [most - 1, 1] : [most / 2, most / 2];
}
