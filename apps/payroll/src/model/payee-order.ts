import type { OneOf } from '@vandrel/core/one-of';
import { textMatcher } from '@vandrel/core/search-text';
import type { PayrollPayee } from './payroll-payee';

/** What a payee's row can show, and what lists can be sorted by. */
export const displayOptions = {
  LASTFIRSTMIDDLE: { id: 'LastFirstMiddle' },
  FIRSTMIDDLELAST: { id: 'FirstMiddleLast' },
  ID: { id: 'Id' },
  ORGUNIT: { id: 'OrgUnit' },
  SSNFEIN: { id: 'SsnFein' },
  NONE: { id: 'None' },
} as const;
export type DisplayOptionId = OneOf<typeof displayOptions>['id'];

/**
 * Shared, because creating a collator takes longer than a hundred comparisons. Numbers in ids are
 * compared as numbers.
 */
const collator = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

const keys: Partial<Record<DisplayOptionId, (item: PayrollPayee) => string>> = {
  [displayOptions.ID.id]: (item) => item.getEmploymentId(),
  [displayOptions.FIRSTMIDDLELAST.id]: (item) => item.getFullNameV2({ isFirstNameFirst: true }),
  [displayOptions.ORGUNIT.id]: (item) => item.worker?.organizationUnit ?? '',
};

export class WorkerChecksItemHelper {
  static readonly registeredName = 'WorkerChecksItemHelper';

  /** Returns a function to sort payees by this option, and then by last name. */
  getDisplayItemsComparator(
    displayOptionId?: string,
  ): (one: PayrollPayee, other: PayrollPayee) => number {
    const key = keys[displayOptionId as DisplayOptionId];
    const byName = (one: PayrollPayee, other: PayrollPayee) =>
      collator.compare(one.getFullNameV2(), other.getFullNameV2());
    return key
      ? (one, other) => collator.compare(key(one), key(other)) || byName(one, other)
      : byName;
  }

  getFullName(item: PayrollPayee): string {
    return item.getFullNameV2();
  }
}

/**
 * Returns a function that tells whether a payee matches the search. Names match in any order. Only
 * employment ids are case-sensitive.
 */
export function searchMatcher(searchText: string): (item: PayrollPayee) => boolean {
  const text = searchText.trim();
  const isMeant = textMatcher(text);
  return (item) =>
    item.isVendor
      ? isMeant(item._uiDisplaySequence)
      : isMeant(item.getFullNameV2()) || item.getEmploymentId().includes(text);
}
