import { isEqual } from 'es-toolkit';
import { objection, type ValidationError } from '../errors/errors';

/** A field that was emptied, or a choice taken back, leaves '' or false where the record had nothing. */
const entered = (value: unknown) => (value === '' || value === false ? undefined : (value ?? undefined));
export const isSame = (one: unknown, other: unknown): boolean => isEqual(entered(one), entered(other));

/**
 * A record as it is now, with the fields that somebody has edited since it was `before`: what others have changed meanwhile stays.
 * `isDisputed`: they have changed the same field, in another way.
 */
export function editedOnto<T extends object>(now: T, edited: T, before: T): { value: T; isDisputed: boolean } {
  const names = (Object.keys(edited) as (keyof T)[]).filter((name) => !isSame(edited[name], before[name]));
  return {
    value: { ...now, ...Object.fromEntries(names.map((name) => [name, edited[name]])) },
    isDisputed: names.some((name) => !isSame(now[name], before[name]) && !isSame(now[name], edited[name])),
  };
}

/** Whoever saves again after this has been told. */
export const changedMeanwhile = (): ValidationError => objection('qel.core.edit.changedMeanwhile');
