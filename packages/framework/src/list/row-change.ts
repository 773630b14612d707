/**
 * A change to the rows of a list that was made elsewhere. New rows come first, unless the list is sorted. `remove` is applied before `add`,
 * so a row in both is replaced.
 */
export interface RowChange<Row> {
  add?: readonly Row[];
  edit?: readonly Row[];
  /** The keys of the removed rows. */
  remove?: readonly string[];
}

interface Came<Row> {
  rows: readonly Row[];
  total: number;
}

export function withRowChange<Row>(
  { rows, total }: Came<Row>,
  { add = [], edit = [], remove = [] }: RowChange<Row>,
  key: (row: Row) => string,
): Came<Row> {
  const gone = new Set(remove);
  const fresh = new Map([...edit, ...add].map((row) => [key(row), row]));
  const kept = rows.filter((row) => !gone.has(key(row))).map((row) => fresh.get(key(row)) ?? row);
  const known = new Set(kept.map(key));
  const all = [...add.filter((row) => !known.has(key(row))), ...kept];
  return { rows: all, total: total + all.length - rows.length };
}
