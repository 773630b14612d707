import { phoneDigits } from '@vandrel/core/phone';
import { isEmptyObject, isEqual, isPlainObject, mapValues, pickBy, union } from 'es-toolkit';
import { typedFigure } from '../money/money';
import { type MergedPart, mergeLists } from './merge-lists';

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

/** Plain values that stand together, such as an address, are one; where there are lists or records among them, each counts for itself. */
const hasParts = (value: unknown): boolean => isPlainObject(value) && Object.values(value).some(isMany);
const emptied = (value: unknown) => mapValues(value as object, () => undefined);

/** None where it stays as it is now. What was `tried` from here may have arrived without an answer: that is nobody else’s change. */
function joinedPart(now: unknown, edited: unknown, before: unknown, tried: readonly unknown[] = []): MergedPart | undefined {
  // What went along unchanged has changed nothing, whether it has arrived or not.
  const sent = tried.filter((one) => !isEqual(one, before));
  if ([edited, ...sent].every((one) => isEqual(one, before))) return undefined;
  const all = [now, edited, before, ...sent];
  if (all.every(isPlainObject) && all.some(hasParts)) {
    // What somebody has taken out is missing there.
    const whole = Object.assign({}, ...all.map(emptied), edited) as object;
    const { value, isDisputed } = mergeEdits<object>(now as object, whole, before as object, ...(sent as readonly object[]));
    return { value: pickBy(value, (part) => part !== undefined), isDisputed };
  }
  const known = sent.some((one) => isWrittenAs(now, one)) ? now : before;
  // A service may have written it in its own way: whoever has changed it back since then means that all the same.
  if ([edited, ...sent].every((one) => isSame(one, known))) return undefined;
  const list = mergeLists(now, edited, before, sent, joinedPart);
  return list ?? { value: edited, isDisputed: !isSame(now, known) && !isWrittenAs(now, edited) };
}

/**
 * A record as it is now, with what somebody has edited since it was `before`: what others have changed meanwhile stays, to any depth, and of
 * a list for each of its members.
 * `isDisputed`: they have changed the same, in another way; `theirs` has what they have made of the field.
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
    const sentAs = sent.map((one) => one[name]);
    const part = joinedPart(now[name], edited[name], before[name], sentAs);
    if (part) value[name] = part.value as T[keyof T];
    if (part?.isDisputed) theirs[name] = now[name];
  }
  return { value, isDisputed: !isEmptyObject(theirs), theirs };
}
