import { compact, isEqual, isNotNil, isPlainObject } from 'es-toolkit';

/** What somebody has made of a value, on top of what others have. */
export interface MergedPart {
  value: unknown;
  /** Others have changed the same, in another way. */
  isDisputed: boolean;
}

const isText = (value: unknown): value is string | number => typeof value === 'string' || typeof value === 'number';
/** By which somebody else's copy of it is known: of a new record, there is none. Its own id stands first. */
function keyOf(one: unknown): string | number | undefined {
  if (isText(one)) return one;
  if (!isPlainObject(one)) return undefined;
  const [id] = Object.entries(one).flatMap(([name, value]) =>
    /^(id|[uw]eid|weekday)$|Id$/.test(name) && isText(value) && value !== '' ? value : [],
  );
  return id;
}
type Keyed = ReadonlyMap<unknown, unknown>;
/** None where one of them can't be told from the others. */
function keyed(list: unknown, mayBeNew = false): Keyed | undefined {
  if (!Array.isArray(list)) return undefined;
  // What is new is told apart by itself.
  const found = new Map(list.map((one) => [keyOf(one) ?? (mayBeNew ? one : undefined), one]));
  return found.size === list.length && !found.has(undefined) ? found : undefined;
}

/** `order` with what only `more` has, each behind the one that it follows there. */
function withMore(order: readonly unknown[], more: readonly unknown[]): readonly unknown[] {
  const all = [...order];
  for (const [at, key] of more.entries()) if (!all.includes(key)) all.splice(at === 0 ? 0 : all.indexOf(more[at - 1]) + 1, 0, key);
  return all;
}

/**
 * A list of names or records as it is `now`, with what somebody has added, changed, moved and taken out since it was like `before`. What was
 * `sent` meanwhile may have arrived without an answer. None where nobody can tell which one is which.
 */
export function mergeLists(
  now: unknown,
  edited: unknown,
  before: unknown,
  sent: readonly unknown[],
  joinedRow: (now: unknown, edited: unknown, before: unknown, sent: readonly unknown[]) => MergedPart | undefined,
): MergedPart | undefined {
  const theirs = keyed(now);
  const known = keyed(before);
  if (!theirs || !known) return undefined;
  // What went out as new, and has arrived, has an id by now.
  const arrived = sent.length > 0 ? [...theirs].filter(([key]) => !known.has(key)).map(([, row]) => row) : [];
  const named = (row: unknown) => {
    if (!isPlainObject(row) || keyOf(row) !== undefined) return row;
    return arrived.find((one) => isPlainObject(one) && isEqual({ ...one, ...row }, one)) ?? row;
  };
  const keyedHere = (list: unknown) => (Array.isArray(list) ? keyed(list.map(named), true) : undefined);
  const ours = keyedHere(edited);
  const tries = compact(sent.map(keyedHere));
  if (!ours || tries.length < sent.length) return undefined;
  const common = (list: Keyed) => [...list.keys()].filter((key) => known.has(key) && theirs.has(key) && ours.has(key));
  const isMoved = !isEqual(common(ours), common(known));
  const order = isMoved ? withMore([...ours.keys()], [...theirs.keys()]) : withMore([...theirs.keys()], [...ours.keys()]);
  const joined = order.map((key) => {
    const present = theirs.get(key);
    const tried = tries.map((list) => list.get(key));
    return joinedRow(present, ours.get(key), known.get(key), tried) ?? { value: present, isDisputed: false };
  });
  const value = joined.map((one) => one.value).filter(isNotNil);
  return { value, isDisputed: joined.some(({ isDisputed }) => isDisputed) };
}
