import type { OneOf } from '@vandrel/core/one-of';
import { textMatcher } from '@vandrel/core/search-text';
import type { PayrollPayee } from './payroll-payee';

/** What the lines of a payee's row show, and what lists are sorted by. */
export const displayOptions = {
  LASTFIRSTMIDDLE: { id: 'LastFirstMiddle' },
  FIRSTMIDDLELAST: { id: 'FirstMiddleLast' },
  ID: { id: 'Id' },
  ORGUNIT: { id: 'OrgUnit' },
  SSNFEIN: { id: 'SsnFein' },
  NONE: { id: 'None' },
} as const;
export type DisplayOptionId = OneOf<typeof displayOptions>['id'];

/** One for all: making one takes longer than a hundred comparisons. Numbers in ids count as numbers. */
const collator = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

const keys: Partial<Record<DisplayOptionId, (item: PayrollPayee) => string>> = {
  [displayOptions.ID.id]: (item) => item.getEmploymentId(),
  [displayOptions.FIRSTMIDDLELAST.id]: (item) => item.getFullNameV2(true),
  [displayOptions.ORGUNIT.id]: (item) => item.worker?.organizationUnit ?? '',
};

export class WorkerChecksItemHelper {
  static readonly registeredName = 'WorkerChecksItemHelper';

  /** For sorting: by the option, and where that is equal by last name. */
  getDisplayItemsComparator(displayOptionId?: string): (one: PayrollPayee, other: PayrollPayee) => number {
    const key = keys[displayOptionId as DisplayOptionId];
    const byName = (one: PayrollPayee, other: PayrollPayee) => collator.compare(one.getFullNameV2(), other.getFullNameV2());
    return key ? (one, other) => collator.compare(key(one), key(other)) || byName(one, other) : byName;
  }

  getFullName(item: PayrollPayee): string {
    return item.getFullNameV2();
  }
}

/** Whom a search finds, by their names in any order. Upper and lower case matter in employment ids only. */
export function searchMatcher(searchText: string): (item: PayrollPayee) => boolean {
  const text = searchText.trim();
  const isMeant = textMatcher(text);
  return (item) =>
    item.isVendor ? isMeant(item._uiDisplaySequence) : isMeant(item.getFullNameV2()) || item.getEmploymentId().includes(text);
}
