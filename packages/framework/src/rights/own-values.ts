import { isPlainObject, mapValues, omit, pick } from 'es-toolkit';

/**
 * Stands beside a record with what the service has sent in place of what somebody sees. Copies of the record take it along, and JSON
 * leaves it out: only what goes to a service gets it back.
 */
const own = Symbol('the service’s own');
type Kept = Readonly<Record<string, { shown: unknown; value: unknown }>>;
type WithOwn = Record<string, unknown> & { readonly [own]?: Kept };

/** A record in which some members are shown otherwise, or not at all: null. */
export function withShownValues<R extends object>(record: R, shown: Readonly<Record<string, unknown>>): R {
  const before = (record as WithOwn)[own];
  const kept = mapValues(shown, (one, name) => ({ shown: one, value: before?.[name] ? before[name].value : (record as WithOwn)[name] }));
  return { ...record, ...shown, [own]: { ...before, ...kept } };
}

/** Whether a member is null because the user may not see it, where null may also mean that there is none. */
export function isHidden(record: object, name: string): boolean {
  const kept = (record as WithOwn)[own];
  return kept !== undefined && (record as WithOwn)[name] === null && Object.hasOwn(kept, name);
}

/** Whether anything of a record is. */
export function hasHidden(record: object): boolean {
  const kept = (record as WithOwn)[own];
  return kept !== undefined && Object.values(kept).some(({ shown }) => shown === null);
}

/** Whether two records have the same there, seen or not: for what is known by nothing else, such as an account by its number. */
export const hasSame = (name: string, ...records: readonly object[]): boolean => {
  const [first, ...others] = records.map((record) => (record as WithOwn)[own]?.[name]?.value ?? (record as WithOwn)[name]);
  return others.every((value) => value === first);
};

/** `pick`, for what goes back to a service. */
export function pickWithHidden<R extends object, Name extends keyof R & string>(record: R, names: readonly Name[]): Pick<R, Name> {
  const kept = (record as WithOwn)[own];
  return { ...pick(record, names), ...(kept && { [own]: pick(kept, names) }) };
}

/** A record that is worked out of another one, of which somebody may not see all: these members of it are hidden as well. */
export const deriveRecord = <From extends object, R extends object>(from: From, hidden: readonly string[], work: (whole: From) => R): R =>
  withShownValues(work(withHiddenValues(from) as From), Object.fromEntries(hidden.map((name) => [name, null])));

/** A record with what somebody has entered in it. That goes to the service also where it is nothing, in place of what they may not see. */
export function withEntered<R extends object>(record: R, changes: Partial<R>): R {
  const kept = (record as WithOwn)[own];
  return { ...record, ...changes, ...(kept && { [own]: omit(kept, Object.keys(changes)) }) };
}

/** As the service has sent it, but for what somebody has entered since. */
export function withHiddenValues(value: unknown): unknown {
  const kept = isPlainObject(value) && (value as WithOwn)[own];
  if (!kept) return value;
  const untouched = Object.entries(kept).filter(([name, { shown }]) => Object.hasOwn(value, name) && value[name] === shown);
  return { ...value, ...Object.fromEntries(untouched.map(([name, one]) => [name, one.value])) };
}
