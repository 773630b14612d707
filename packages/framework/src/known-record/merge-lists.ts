import { compact, isEqual, isNotNil, isPlainObject } from 'es-toolkit';

/** A value with the user's edits, merged with the changes of other users. */
export interface MergedPart {
  value: unknown;
  /** True if other users have changed the same value in a different way. */
  isDisputed: boolean;
}

const isText = (value: unknown): value is string | number =>
  typeof value === 'string' || typeof value === 'number';
/**
 * Returns the id by which the same item is found in another version of the list. If it has several
 * ids, its own comes first. A new record has none.
 */
function keyOf(one: unknown): string | number | undefined {
  if (isText(one)) return one;
  if (!isPlainObject(one)) return undefined;
  const [id] = Object.entries(one).flatMap(([name, value]) =>
    /^(id|[uw]eid|weekday)$|Id$/.test(name) && isText(value) && value !== '' ? value : [],
  );
  return id;
}
type Keyed = ReadonlyMap<unknown, unknown>;
/**
 * Returns the items of a list by id, or undefined if two of them can't be told apart. A new item
 * has no id, so with `mayBeNew` the object itself is its key.
 */
function keyed(list: unknown, { mayBeNew = false } = {}): Keyed | undefined {
  if (!Array.isArray(list)) return undefined;
  const found = new Map(list.map((one) => [keyOf(one) ?? (mayBeNew ? one : undefined), one]));
  return found.size === list.length && !found.has(undefined) ? found : undefined;
}

/**
 * Returns `order` with the keys that are only in `more`. Each is placed after the same key as in
 * `more`.
 */
function withMore(order: readonly unknown[], more: readonly unknown[]): readonly unknown[] {
  const all = [...order];
  for (const [index, key] of more.entries()) {
    if (all.includes(key)) continue;
    const position = index === 0 ? 0 : all.indexOf(more[index - 1]) + 1;
    all.splice(position, 0, key);
  }
  return all;
}

/**
 * Merges a user's edits of the `original` list into the `current` one: added, changed, moved and
 * removed items. `sentLists` has the lists whose saves got no response. Returns undefined if the items
 * can't be told apart.
 */
export function mergeLists(
  current: unknown,
  edited: unknown,
  original: unknown,
  sentLists: readonly unknown[],
  mergeItem: (
    current: unknown,
    edited: unknown,
    original: unknown,
    sentValues: readonly unknown[],
  ) => MergedPart | undefined,
): MergedPart | undefined {
  const currentItems = keyed(current);
  const originalItems = keyed(original);
  if (!currentItems || !originalItems) return undefined;
  // If a new item was saved without a response, it has an id by now.
  const addedKeys = [...currentItems.keys()].filter((key) => !originalItems.has(key));
  const newItems = sentLists.length > 0 ? addedKeys.map((key) => currentItems.get(key)) : [];
  const withId = (row: unknown) => {
    if (!isPlainObject(row) || keyOf(row) !== undefined) return row;
    return newItems.find((one) => isPlainObject(one) && isEqual({ ...one, ...row }, one)) ?? row;
  };
  const keyedHere = (list: unknown) =>
    Array.isArray(list) ? keyed(list.map(withId), { mayBeNew: true }) : undefined;
  const editedItems = keyedHere(edited);
  const sentItems = compact(sentLists.map(keyedHere));
  if (!editedItems || sentItems.length < sentLists.length) return undefined;
  const commonKeys = (list: Keyed) =>
    [...list.keys()].filter(
      (key) => originalItems.has(key) && currentItems.has(key) && editedItems.has(key),
    );
  const isMoved = !isEqual(commonKeys(editedItems), commonKeys(originalItems));
  const order = isMoved
    ? withMore([...editedItems.keys()], [...currentItems.keys()])
    : withMore([...currentItems.keys()], [...editedItems.keys()]);
  const rows = order.map((key): MergedPart => {
    const row = currentItems.get(key);
    const sentRows = sentItems.map((list) => list.get(key));
    const merged = mergeItem(row, editedItems.get(key), originalItems.get(key), sentRows);
    return merged ?? { value: row, isDisputed: false };
  });
  const value = rows.map((row) => row.value).filter(isNotNil);
  return { value, isDisputed: rows.some(({ isDisputed }) => isDisputed) };
}
