import { pickBy } from 'es-toolkit';
import { isSame } from '../known-record/merge-edits';

export interface FieldDependencies<T> {
  /**
   * Returns values for fields in which the user has entered nothing, depending on the other fields.
   * A stored value stays until the proposal differs from that for `before`, the record as it was
   * opened:
   *
   *     proposed: ({ firstDay }) => ({ lastDay: addDays(firstDay, 6) }),
   */
  proposed?(value: T, before: T): Partial<T>;
  /**
   * Returns replacements for values that don't fit the other fields. The user's input comes back
   * once it fits again, so a mistake in one field doesn't empty another one for good.
   *
   *     ruledOut: ({ state, city }) => (isIn(state, city) ? {} : { city: '' }),
   */
  ruledOut?(value: T, before: T): Partial<T>;
  /**
   * Returns the fields that belong to a choice, with their initial values, by the field of the
   * choice. For example, an amount in percent isn't kept as an amount in dollars. If the user
   * returns to a choice, their input for it comes back. Changes by others never mix a choice with
   * the fields of another one.
   *
   *     perChoice: () => ({ unit: { amount: '' } }),
   */
  perChoice?(value: T): { [Name in keyof T]?: Partial<T> };
}

export const isFieldBlank = (value: unknown): boolean => value === undefined || value === '';

/**
 * Returns the values of a form. They depend on the stored record and the user's input, but not on
 * the order of the input. A field that was cleared `justNow` stays empty, because the user may be
 * about to type there. After the next change in another field, it can get a proposed value again.
 */
export function editedValue<T extends object>(
  storedRecord: T,
  entered: Partial<T>,
  justNow: Partial<T>,
  { proposed, ruledOut }: FieldDependencies<T>,
): T {
  const edited = { ...storedRecord, ...entered };
  const formerProposals: Partial<T> = proposed?.(storedRecord, storedRecord) ?? {};
  const proposals: Partial<T> = proposed?.(edited, storedRecord) ?? {};
  const isAccepted = (name: keyof T) => {
    if (isFieldBlank(edited[name])) return true;
    return !(name in entered) && !isSame(proposals[name], formerProposals[name]);
  };
  const accepted = pickBy(proposals, (_, name) => isAccepted(name as keyof T));
  const value = { ...edited, ...accepted, ...justNow };
  return { ...value, ...ruledOut?.(value, storedRecord) };
}
