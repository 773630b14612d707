import { phoneDigits } from '@vandrel/core/phone';
import { isEmptyObject, isEqual, isPlainObject, mapValues, pickBy, union } from 'es-toolkit';
import { typedFigure } from '../money/money';
import { type MergedPart, mergeLists } from './merge-lists';

/**
 * Returns a value in a form that can be compared. An emptied field contains '' or false where the
 * record had no value. Services also remove the spaces around texts.
 */
const comparable = (value: unknown) => {
  // The same goes for the properties of an object in a single field.
  if (isPlainObject(value)) return pickBy(value, (member) => member !== undefined);
  const kept = typeof value === 'string' ? value.trim() : value;
  return kept === '' || kept === false ? undefined : (kept ?? undefined);
};
export const isSame = (one: unknown, other: unknown): boolean =>
  isEqual(comparable(one), comparable(other));

const numberIn = (value: unknown) =>
  typeof value === 'string' && value.trim() ? Number(typedFigure(value)) : NaN;
const evenlySpaced = (value: unknown) =>
  typeof value === 'string' ? value.replace(/\s+/g, ' ') : value;
/**
 * Returns the phone number without its country code, so that "+1 614.555.0199" and "(614) 555-0199"
 * are equal.
 */
const phoneIn = (value: unknown) =>
  typeof value === 'string' && /^[\d\s()+.-]+$/.test(value)
    ? /^\d{10}$/.exec(phoneDigits(value))?.[0]
    : undefined;
const isCollection = (value: unknown): value is Record<string, unknown> =>
  isPlainObject(value) || Array.isArray(value);
/**
 * Returns whether two values differ only in format. Services return "$200" as "200.00", two spaces
 * as one, and phone numbers in their own format.
 */
function isWrittenAs(current: unknown, typed: unknown): boolean {
  if (isCollection(current) && isCollection(typed)) {
    const names = union(Object.keys(current), Object.keys(typed));
    return names.every((name) => isWrittenAs(current[name], typed[name]));
  }
  if (isSame(evenlySpaced(current), evenlySpaced(typed))) return true;
  if (numberIn(current) === numberIn(typed)) return true;
  // Two plain numbers aren't compared as phone numbers, because they may be account numbers.
  const areNumbers = !Number.isNaN(numberIn(current)) && !Number.isNaN(numberIn(typed));
  const phone = phoneIn(current);
  return !areNumbers && phone !== undefined && phone === phoneIn(typed);
}

/**
 * Returns whether an object contains lists or other objects. Its properties are then merged one by
 * one. An object of plain values, such as an address, is merged as a whole.
 */
const containsCollections = (value: unknown): boolean =>
  isPlainObject(value) && Object.values(value).some(isCollection);
const emptied = (value: unknown) => mapValues(value as object, () => undefined);

/**
 * Returns the merged value, or undefined if the current value stays. `allSentValues` has the values
 * of saves whose responses were lost. If one of them was saved, it doesn't count as another user's
 * change.
 */
function mergeValue(
  current: unknown,
  edited: unknown,
  original: unknown,
  allSentValues: readonly unknown[] = [],
): MergedPart | undefined {
  // A value that was sent unchanged makes no difference, whether it was saved or not.
  const sentValues = allSentValues.filter((one) => !isEqual(one, original));
  if ([edited, ...sentValues].every((one) => isEqual(one, original))) return undefined;
  const all = [current, edited, original, ...sentValues];
  if (all.every(isPlainObject) && all.some(containsCollections)) {
    // Adds the properties that the user has removed, with the value undefined.
    const whole = Object.assign({}, ...all.map(emptied), edited) as object;
    const merged = mergeEdits<object>(
      current as object,
      whole,
      original as object,
      ...(sentValues as readonly object[]),
    );
    const value = pickBy(merged.value, (part) => part !== undefined);
    return { value, isDisputed: merged.isDisputed };
  }
  const expected = sentValues.some((one) => isWrittenAs(current, one)) ? current : original;
  // If a lost save has succeeded, the user's edit is compared with the value that it has saved.
  // Restoring the earlier value is then a change, too.
  if ([edited, ...sentValues].every((one) => isSame(one, expected))) return undefined;
  const list = mergeLists(current, edited, original, sentValues, mergeValue);
  return (
    list ?? {
      value: edited,
      isDisputed: !isSame(current, expected) && !isWrittenAs(current, edited),
    }
  );
}

/**
 * Merges a user's edits of the `original` record into the `current` one. What other users have
 * changed since then stays, also in nested objects and in the items of lists. `isDisputed` is true
 * if they have changed the same fields in a different way. `theirs` has their values for these
 * fields.
 */
export function mergeEdits<T extends object>(
  current: T,
  edited: T,
  original: T,
  ...sentRecords: readonly T[]
): { value: T; isDisputed: boolean; theirs: Partial<T> } {
  const value = { ...current };
  const theirs: Partial<T> = {};
  for (const name of Object.keys(edited) as (keyof T)[]) {
    const sentValues = sentRecords.map((one) => one[name]);
    const part = mergeValue(current[name], edited[name], original[name], sentValues);
    if (part) value[name] = part.value as T[keyof T];
    if (part?.isDisputed) theirs[name] = current[name];
  }
  return { value, isDisputed: !isEmptyObject(theirs), theirs };
}
