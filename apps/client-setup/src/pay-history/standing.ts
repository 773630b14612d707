import { type HistoryStanding, type PayHistory, payHistoryOptions } from './history-service';

export interface HistoryState extends HistoryStanding {
  /** The client has sent some. */
  hasFiles: boolean;
}

/** Whoever brings no payrolls over may still have extras that need files. */
export const stateOf = ({ option }: PayHistory, standing: HistoryStanding, hasFiles: boolean): HistoryState => ({
  hasPaidPeople: true,
  ...standing,
  ...(option !== payHistoryOptions.PAY_WILL_USE_CURRENT && { hasPaidPeople: false, isExtraction: false }),
  hasFiles,
});

/** Where the files stand, as the key of what is said of it. */
export function priorPayrollMessageKey(state: HistoryState) {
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

function ofPaidPeople({ isComplete, isUnderReview, hasFiles }: HistoryState) {
  if (isComplete) return 'complete';
  if (isUnderReview) return 'underReview';
  return hasFiles ? 'actionNeeded' : 'notStarted';
}
export type StandingKey = ReturnType<typeof priorPayrollMessageKey>;

const asking: readonly StandingKey[] = ['notStarted', 'actionNeeded', 'paidPeopleOptionalProductsNotComplete'];
/** The firm can’t bring earlier payrolls over before it has more files. */
export const asksForFiles = (standsAt: StandingKey): boolean => asking.includes(standsAt);
