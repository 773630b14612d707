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
 * Merges a user's edits since `before` into the current list `now`: added, changed, moved and
 * removed items. `sent` has the lists whose saves got no response. Returns undefined if the items
 * can't be told apart.
 */
export function mergeLists(
  now: unknown,
  edited: unknown,
  before: unknown,
  sent: readonly unknown[],
  joinedRow: (
    now: unknown,
    edited: unknown,
    before: unknown,
    sent: readonly unknown[],
  ) => MergedPart | undefined,
): MergedPart | undefined {
  const theirs = keyed(now);
  const known = keyed(before);
  if (!theirs || !known) return undefined;
  // If a new item was saved without a response, it has an id by now.
  const addedKeys = [...theirs.keys()].filter((key) => !known.has(key));
  const arrived = sent.length > 0 ? addedKeys.map((key) => theirs.get(key)) : [];
  const withId = (row: unknown) => {
    if (!isPlainObject(row) || keyOf(row) !== undefined) return row;
    return arrived.find((one) => isPlainObject(one) && isEqual({ ...one, ...row }, one)) ?? row;
  };
  const keyedHere = (list: unknown) =>
    Array.isArray(list) ? keyed(list.map(withId), { mayBeNew: true }) : undefined;
  const ours = keyedHere(edited);
  const tries = compact(sent.map(keyedHere));
  if (!ours || tries.length < sent.length) return undefined;
  const common = (list: Keyed) =>
    [...list.keys()].filter((key) => known.has(key) && theirs.has(key) && ours.has(key));
  const isMoved = !isEqual(common(ours), common(known));
  const order = isMoved
    ? withMore([...ours.keys()], [...theirs.keys()])
    : withMore([...theirs.keys()], [...ours.keys()]);
  const rows = order.map((key): MergedPart => {
    const row = theirs.get(key);
    const sentRows = tries.map((list) => list.get(key));
    const joined = joinedRow(row, ours.get(key), known.get(key), sentRows);
    return joined ?? { value: row, isDisputed: false };
  });
  const value = rows.map((row) => row.value).filter(isNotNil);
  return { value, isDisputed: rows.some(({ isDisputed }) => isDisputed) };
}
