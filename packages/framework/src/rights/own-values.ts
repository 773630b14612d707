import { isPlainObject, mapValues, omit, pick } from 'es-toolkit';

/**
 * The original values of a record, which the user may not see. Copies of the record keep this
 * property, but `JSON.stringify` leaves it out. The values are only restored in requests to a
 * service.
 */
const own = Symbol('the service’s own');
type Kept = Readonly<Record<string, { shown: unknown; value: unknown }>>;
type WithOwn = Record<string, unknown> & { readonly [own]?: Kept };

/**
 * Returns a record in which some values are replaced. Null hides a value. The original values are
 * kept for requests.
 */
export function withShownValues<R extends object>(
  record: R,
  replacements: Readonly<Record<string, unknown>>,
): R {
  const previous = (record as WithOwn)[own];
  const kept = mapValues(replacements, (replacement, name) => ({
    shown: replacement,
    value: previous?.[name] ? previous[name].value : (record as WithOwn)[name],
  }));
  return { ...record, ...replacements, [own]: { ...previous, ...kept } };
}

/**
 * Returns whether a property is null because the user may not see it. Otherwise null means that
 * there is no value.
 */
export function isHidden(record: object, name: string): boolean {
  const kept = (record as WithOwn)[own];
  return kept !== undefined && (record as WithOwn)[name] === null && Object.hasOwn(kept, name);
}

export function hasHidden(record: object): boolean {
  const kept = (record as WithOwn)[own];
  return kept !== undefined && Object.values(kept).some(({ shown }) => shown === null);
}

/**
 * Returns whether records have the same value for a property, even if it is hidden. Use it for
 * records without an id, such as an account that only has its number.
 */
export const hasSame = (name: string, ...records: readonly object[]): boolean => {
  const [first, ...others] = records.map(
    (record) => (record as WithOwn)[own]?.[name]?.value ?? (record as WithOwn)[name],
  );
  return others.every((value) => value === first);
};

/** Like `pick`, but keeps the hidden values. Use it for data that is sent to a service. */
export function pickWithHidden<R extends object, Name extends keyof R & string>(
  record: R,
  names: readonly Name[],
): Pick<R, Name> {
  const kept = (record as WithOwn)[own];
  return { ...pick(record, names), ...(kept && { [own]: pick(kept, names) }) };
}

/**
 * Returns a record that is calculated from another one with hidden values. The given properties are
 * hidden in the result as well.
 */
export const deriveRecord = <From extends object, R extends object>(
  from: From,
  hiddenNames: readonly string[],
  calculate: (record: From) => R,
): R =>
  withShownValues(
    calculate(withHiddenValues(from) as From),
    Object.fromEntries(hiddenNames.map((name) => [name, null])),
  );

/**
 * Returns a record with the user's input. An entered value is always sent to the service, even if
 * it is empty, in place of a hidden one.
 */
export function withEntered<R extends object>(record: R, changes: Partial<R>): R {
  const kept = (record as WithOwn)[own];
  return { ...record, ...changes, ...(kept && { [own]: omit(kept, Object.keys(changes)) }) };
}

/** Returns a record with its original values, except those that the user has changed. */
export function withHiddenValues(value: unknown): unknown {
  const kept = isPlainObject(value) && (value as WithOwn)[own];
  if (!kept) return value;
  const untouched = Object.entries(kept).filter(
    ([name, { shown }]) => Object.hasOwn(value, name) && value[name] === shown,
  );
  return {
    ...value,
    ...Object.fromEntries(untouched.map(([name, { value: ownValue }]) => [name, ownValue])),
  };
}
