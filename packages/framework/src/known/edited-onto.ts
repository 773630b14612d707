import { phoneDigits } from '@vandrel/core/phone';
import { isEqual, isPlainObject, mapValues, pick, pickBy, union } from 'es-toolkit';
import { typedFigure } from '../money/money';
import { joinedList } from './joined-list';

/** A field that was emptied, or a choice taken back, leaves '' or false where the record had nothing. Services keep no spaces around texts. */
const entered = (value: unknown) => {
  // So does a member of several that stand in one field.
  if (isPlainObject(value)) return pickBy(value, (member) => member !== undefined);
  const kept = typeof value === 'string' ? value.trim() : value;
  return kept === '' || kept === false ? undefined : (kept ?? undefined);
};
export const isSame = (one: unknown, other: unknown): boolean => isEqual(entered(one), entered(other));

const figureIn = (value: unknown) => (typeof value === 'string' && value.trim() ? Number(typedFigure(value)) : NaN);
const evenlySpaced = (value: unknown) => (typeof value === 'string' ? value.replace(/\s+/g, ' ') : value);
/** Of a telephone number, without that of its country: "+1 614.555.0199" and "(614) 555-0199" are the same. */
const phoneIn = (value: unknown) =>
  typeof value === 'string' && /^[\d\s()+.-]+$/.test(value) ? /^\d{10}$/.exec(phoneDigits(value))?.[0] : undefined;
/** A list, or several values that stand in one field. */
const isMany = (value: unknown): value is Record<string, unknown> => isPlainObject(value) || Array.isArray(value);
/** Services write in their own way: "$200" comes back as "200.00", two spaces as one, and telephone numbers with theirs. */
const isWrittenAs = (now: unknown, typed: unknown): boolean =>
  isMany(now) && isMany(typed)
    ? union(Object.keys(now), Object.keys(typed)).every((name) => isWrittenAs(now[name], typed[name]))
    : isSame(evenlySpaced(now), evenlySpaced(typed)) ||
      figureIn(now) === figureIn(typed) ||
      // Two figures may be accounts.
      (Number.isNaN(figureIn(now) + figureIn(typed)) && phoneIn(now) !== undefined && phoneIn(now) === phoneIn(typed));

/**
 * A record as it is now, with the fields that somebody has edited since it was `before`: what others have changed meanwhile stays.
 * Of a list that counts for each of its members.
 * `isDisputed`: they have changed the same, in another way; `theirs` has what they have made of the field. What was `sent` from here may
 * have arrived without an answer: that is nobody else’s change.
 */
export function editedOnto<T extends object>(
  now: T,
  edited: T,
  before: T,
  ...sent: readonly T[]
): { value: T; isDisputed: boolean; theirs: Partial<T> } {
  const isOurs = (name: keyof T) => sent.some((one) => isWrittenAs(now[name], one[name]));
  const known = (name: keyof T) => (isOurs(name) ? now[name] : before[name]);
  // A service may have written it in its own way: whoever has changed it back since then means that all the same.
  const isTouched = (name: keyof T) => [edited, ...sent].some((one) => !isSame(one[name], known(name)));
  const names = (Object.keys(edited) as (keyof T)[]).filter(isTouched);
  // Of what was sent otherwise, and taken back since, nobody can tell whose it is.
  const isCertain = (name: keyof T) => sent.every((one) => isEqual(one[name], edited[name]));
  const lists = pickBy(
    mapValues(pick(edited, names.filter(isCertain)), (list, name) => joinedList(now[name], list, known(name))),
    (list) => list !== undefined,
  );
  const disputed = names.filter((name) => !(name in lists) && !isSame(now[name], known(name)) && !isWrittenAs(now[name], edited[name]));
  return {
    value: { ...now, ...pick(edited, names), ...lists },
    isDisputed: disputed.length > 0,
    theirs: pick(now, disputed),
  };
}
