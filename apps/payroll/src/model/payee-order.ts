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

const sortTexts: Partial<Record<DisplayOptionId, (payee: PayrollPayee) => string>> = {
  [displayOptions.ID.id]: (payee) => payee.getEmploymentId(),
  [displayOptions.FIRSTMIDDLELAST.id]: (payee) => payee.getFullNameV2({ isFirstNameFirst: true }),
  [displayOptions.ORGUNIT.id]: (payee) => payee.worker?.organizationUnit ?? '',
};

export class WorkerChecksItemHelper {
  static readonly registeredName = 'WorkerChecksItemHelper';

  /** Returns a function to sort payees by this option, and then by last name. */
  getDisplayItemsComparator(
    displayOptionId?: string,
  ): (one: PayrollPayee, other: PayrollPayee) => number {
    const sortTextOf = sortTexts[displayOptionId as DisplayOptionId];
    const byName = (one: PayrollPayee, other: PayrollPayee) =>
      collator.compare(one.getFullNameV2(), other.getFullNameV2());
    if (!sortTextOf) return byName;
    return (one, other) =>
      collator.compare(sortTextOf(one), sortTextOf(other)) || byName(one, other);
  }

  getFullName(payee: PayrollPayee): string {
    return payee.getFullNameV2();
  }
}

/**
 * Returns a function that tells whether a payee matches the search. Names match in any order. Only
 * employment ids are case-sensitive.
 */
export function searchMatcher(searchText: string): (payee: PayrollPayee) => boolean {
  const text = searchText.trim();
  const matchesText = textMatcher(text);
  return (payee) =>
    payee.isVendor
      ? matchesText(payee._uiDisplaySequence)
      : matchesText(payee.getFullNameV2()) || payee.getEmploymentId().includes(text);
}
