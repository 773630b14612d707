import { type PayHistory, type PayHistoryStatus, payHistoryOptions } from './history-service';

export interface PayHistoryFacts extends PayHistoryStatus {
  hasFiles: boolean;
}

/** Even if no earlier payrolls are taken over, optional products may still need files. */
export const payHistoryFactsOf = (
  { option }: PayHistory,
  { status, hasFiles }: { status: PayHistoryStatus; hasFiles: boolean },
): PayHistoryFacts => ({
  hasPaidPeople: true,
  ...status,
  ...(option !== payHistoryOptions.PAY_WILL_USE_CURRENT && {
    hasPaidPeople: false,
    isExtraction: false,
  }),
  hasFiles,
});

/** Returns the text key of the message about the client's files. */
export function priorPayrollMessageKey(facts: PayHistoryFacts) {
  const {
    isComplete,
    isExtraction,
    hasOptionalProducts,
    isOptionalProductSelected,
    hasPaidPeople,
  } = facts;
  const complete = isComplete ? 'Complete' : 'NotComplete';
  const selected = isOptionalProductSelected ? 'SelectedProduct' : 'NotSelectedProduct';
  if (isExtraction)
    return hasOptionalProducts
      ? (`extraction${complete}${selected}` as const)
      : 'extractionNoOptionalProducts';
  if (hasOptionalProducts)
    return hasPaidPeople
      ? (`paidPeopleOptionalProducts${complete}` as const)
      : (`notPaidPeopleOptionalProducts${complete}${selected}` as const);
  return hasPaidPeople ? fileMessageKey(facts) : 'noFilesNeededNoPriorWageOrOptionalProduct';
}

function fileMessageKey({ isComplete, isUnderReview, hasFiles }: PayHistoryFacts) {
  if (isComplete) return 'complete';
  if (isUnderReview) return 'underReview';
  return hasFiles ? 'actionNeeded' : 'notStarted';
}
export type PayHistoryMessageKey = ReturnType<typeof priorPayrollMessageKey>;

const keysThatAskForFiles: readonly PayHistoryMessageKey[] = [
  'notStarted',
  'actionNeeded',
  'paidPeopleOptionalProductsNotComplete',
];
/** True if the firm needs more files before it can take over the earlier payrolls. */
export const asksForFiles = (messageKey: PayHistoryMessageKey): boolean =>
  keysThatAskForFiles.includes(messageKey);
