/**
 * A change to the rows of a list that was made elsewhere. New rows come first, unless the list is
 * sorted. `remove` is applied before `add`, so a row in both is replaced.
 */
export interface RowChange<Row> {
  add?: readonly Row[];
  edit?: readonly Row[];
  /** The keys of the removed rows. */
  remove?: readonly string[];
}

interface LoadedRows<Row> {
  rows: readonly Row[];
  total: number;
}

export function withRowChange<Row>(
  { rows, total }: LoadedRows<Row>,
  { add = [], edit = [], remove = [] }: RowChange<Row>,
  key: (row: Row) => string,
): LoadedRows<Row> {
  const removedKeys = new Set(remove);
  const newVersions = new Map([...edit, ...add].map((row) => [key(row), row]));
  const keptRows = rows
    .filter((row) => !removedKeys.has(key(row)))
    .map((row) => newVersions.get(key(row)) ?? row);
  const keptKeys = new Set(keptRows.map(key));
  const addedRows = add.filter((row) => !keptKeys.has(key(row)));
  const changedRows = [...addedRows, ...keptRows];
  return { rows: changedRows, total: total + changedRows.length - rows.length };
}
