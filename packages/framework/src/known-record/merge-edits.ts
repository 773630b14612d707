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

const figureIn = (value: unknown) =>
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
const isMany = (value: unknown): value is Record<string, unknown> =>
  isPlainObject(value) || Array.isArray(value);
/**
 * Returns whether two values differ only in format. Services return "$200" as "200.00", two spaces
 * as one, and phone numbers in their own format.
 */
function isWrittenAs(now: unknown, typed: unknown): boolean {
  if (isMany(now) && isMany(typed)) {
    const names = union(Object.keys(now), Object.keys(typed));
    return names.every((name) => isWrittenAs(now[name], typed[name]));
  }
  if (isSame(evenlySpaced(now), evenlySpaced(typed))) return true;
  if (figureIn(now) === figureIn(typed)) return true;
  // Two plain numbers aren't compared as phone numbers, because they may be account numbers.
  const areNumbers = !Number.isNaN(figureIn(now)) && !Number.isNaN(figureIn(typed));
  const phone = phoneIn(now);
  return !areNumbers && phone !== undefined && phone === phoneIn(typed);
}

/**
 * Returns whether an object contains lists or other objects. Its properties are then merged one by
 * one. An object of plain values, such as an address, is merged as a whole.
 */
const hasParts = (value: unknown): boolean =>
  isPlainObject(value) && Object.values(value).some(isMany);
const emptied = (value: unknown) => mapValues(value as object, () => undefined);

/**
 * Returns the merged value, or undefined if the current value stays. `allSent` has the values of
 * saves whose responses were lost. If one of them was saved, it doesn't count as another user's
 * change.
 */
function joinedPart(
  now: unknown,
  edited: unknown,
  before: unknown,
  allSent: readonly unknown[] = [],
): MergedPart | undefined {
  // A value that was sent unchanged makes no difference, whether it was saved or not.
  const sent = allSent.filter((one) => !isEqual(one, before));
  if ([edited, ...sent].every((one) => isEqual(one, before))) return undefined;
  const all = [now, edited, before, ...sent];
  if (all.every(isPlainObject) && all.some(hasParts)) {
    // Adds the properties that the user has removed, with the value undefined.
    const whole = Object.assign({}, ...all.map(emptied), edited) as object;
    const merged = mergeEdits<object>(
      now as object,
      whole,
      before as object,
      ...(sent as readonly object[]),
    );
    const value = pickBy(merged.value, (part) => part !== undefined);
    return { value, isDisputed: merged.isDisputed };
  }
  const known = sent.some((one) => isWrittenAs(now, one)) ? now : before;
  // If a lost save has succeeded, the user's edit is compared with the value that it has saved.
  // Restoring the earlier value is then a change, too.
  if ([edited, ...sent].every((one) => isSame(one, known))) return undefined;
  const list = mergeLists(now, edited, before, sent, joinedPart);
  return list ?? { value: edited, isDisputed: !isSame(now, known) && !isWrittenAs(now, edited) };
}

/**
 * Merges a user's edits since `before` into the current record `now`. What other users have changed
 * since then stays, also in nested objects and in the items of lists. `isDisputed` is true if they
 * have changed the same fields in a different way. `theirs` has their values for these fields.
 */
export function mergeEdits<T extends object>(
  now: T,
  edited: T,
  before: T,
  ...sent: readonly T[]
): { value: T; isDisputed: boolean; theirs: Partial<T> } {
  const value = { ...now };
  const theirs: Partial<T> = {};
  for (const name of Object.keys(edited) as (keyof T)[]) {
    const sentValues = sent.map((one) => one[name]);
    const part = joinedPart(now[name], edited[name], before[name], sentValues);
    if (part) value[name] = part.value as T[keyof T];
    if (part?.isDisputed) theirs[name] = now[name];
  }
  return { value, isDisputed: !isEmptyObject(theirs), theirs };
}
