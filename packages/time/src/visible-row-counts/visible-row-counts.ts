/** The number of rows that fit on a tile. */
const maxRows = 4;

/**
 * Returns how many rows of two kinds fit on a tile. If there are too many, some of both are shown.
 */
export function visibleRowCounts(first: number, second: number): [first: number, second: number] {
  if (first + second <= maxRows) return [first, second];
  if (first === 0) return [0, maxRows];
  if (second === 0) return [maxRows, 0];
  if (first === 1) return [1, maxRows - 1];
  if (second === 1) return [maxRows - 1, 1];
  return [maxRows / 2, maxRows / 2];
}
