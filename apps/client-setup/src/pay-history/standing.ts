import { type PayHistory, type PayHistoryStatus, payHistoryOptions } from './history-service';

export interface PayHistoryFacts extends PayHistoryStatus {
  /** The client has sent some. */
  hasFiles: boolean;
}

/** Whoever brings no payrolls over may still have extras that need files. */
export const payHistoryFactsOf = ({ option }: PayHistory, standing: PayHistoryStatus, hasFiles: boolean): PayHistoryFacts => ({
  hasPaidPeople: true,
  ...standing,
  ...(option !== payHistoryOptions.PAY_WILL_USE_CURRENT && { hasPaidPeople: false, isExtraction: false }),
  hasFiles,
});

/** Where the files stand, as the key of what is said of it. */
export function priorPayrollMessageKey(state: PayHistoryFacts) {
  const { isComplete, isExtraction, hasOptionalProducts, isOptionalProductSelected, hasPaidPeople } = state;
  const selected = isOptionalProductSelected ? 'SelectedProduct' : 'NotSelectedProduct';
  if (isExtraction)
    return hasOptionalProducts
      ? (`extraction${isComplete ? 'Complete' : 'NotComplete'}${selected}` as const)
      : 'extractionNoOptionalProducts';
  const complete = isComplete ? 'Complete' : 'NotComplete';
  if (hasOptionalProducts)
    return hasPaidPeople
      ? (`paidPeopleOptionalProducts${complete}` as const)
      : (`notPaidPeopleOptionalProducts${complete}${selected}` as const);
  return hasPaidPeople ? ofPaidPeople(state) : 'noFilesNeededNoPriorWageOrOptionalProduct';
}

function ofPaidPeople({ isComplete, isUnderReview, hasFiles }: PayHistoryFacts) {
  if (isComplete) return 'complete';
  if (isUnderReview) return 'underReview';
  return hasFiles ? 'actionNeeded' : 'notStarted';
}
export type PayHistoryMessageKey = ReturnType<typeof priorPayrollMessageKey>;

const asking: readonly PayHistoryMessageKey[] = ['notStarted', 'actionNeeded', 'paidPeopleOptionalProductsNotComplete'];
/** The firm can’t bring earlier payrolls over before it has more files. */
export const asksForFiles = (standsAt: PayHistoryMessageKey): boolean => asking.includes(standsAt);
