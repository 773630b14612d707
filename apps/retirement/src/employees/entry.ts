export interface EmployeeDataPageContext {
  /** The column that the list is sorted by at first. */
  initSort?: 'missingInfo' | (string & {});
  /**
   * The page that the user came from, and to which the “back” button leads. Only
   * `employerContributionsWithReviewDialog` shows what to review.
   */
  caller?: 'compliance' | 'employerContributions' | 'employerContributionsWithReviewDialog';
  /** The values that the user has entered for a contribution. They are returned unchanged. */
  contributionType?: unknown;
  inputType?: unknown;
  inputAmount?: unknown;
  inputPeriod?: unknown;
  allocationFrequency?: unknown;
  allocationHistory?: unknown;
}
