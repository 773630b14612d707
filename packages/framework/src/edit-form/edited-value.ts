import { pickBy } from 'es-toolkit';
import { isSame } from '../known-record/merge-edits';

export interface FieldRules<T> {
  /**
   * What stands in fields where nobody has entered anything, by what is stored or entered in the others. What is stored stays until something
   * else is proposed than for the record `before`, as it was opened:
   *
   *     proposed: ({ firstDay }) => ({ lastDay: addDays(firstDay, 6) }),
   */
  proposed?(value: T, before: T): Partial<T>;
  /**
   * What can’t stand beside the rest, and what stands there instead. It is back once it can: a slip in one field empties no other for good.
   *
   *     ruledOut: ({ state, city }) => (isIn(state, city) ? {} : { city: '' }),
   */
  ruledOut?(value: T, before: T): Partial<T>;
  /**
   * What each choice has of its own, as it begins, by the field that it is made in: three percent are no three dollars. Whoever turns back
   * finds what they had entered. Others' changes never come between a choice and what it has.
   *
   *     perChoice: () => ({ unit: { amount: '' } }),
   */
  perChoice?(value: T): { [Name in keyof T]?: Partial<T> };
}

export const isEmpty = (value: unknown): boolean => value === undefined || value === '';

/**
 * What a form holds. It follows from what is stored and what was entered, in whatever order that was. What was entered `justNow` stays
 * even where that is nothing, since somebody may be about to type there: once they go on elsewhere, the field is open to proposals.
 */
export function editedValue<T extends object>(
  stored: T,
  entered: Partial<T>,
  justNow: Partial<T>,
  { proposed, ruledOut }: FieldRules<T>,
): T {
  const own = { ...stored, ...entered };
  const usual: Partial<T> = proposed?.(stored, stored) ?? {};
  const proposals: Partial<T> = proposed?.(own, stored) ?? {};
  const isOpen = (name: keyof T) => isEmpty(own[name]) || (!(name in entered) && !isSame(proposals[name], usual[name]));
  const value = { ...own, ...pickBy(proposals, (_, name) => isOpen(name as keyof T)), ...justNow };
  return { ...value, ...ruledOut?.(value, stored) };
}
