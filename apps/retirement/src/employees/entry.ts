export interface EmployeeDataPageContext {
  /** By which column it is sorted first. */
  initSort?: 'missingInfo' | (string & {});
  /** Who has opened it, and takes the user back. Only the last of them shows what to review. */
  caller?: 'compliance' | 'employerContributions' | 'employerContributionsWithReviewDialog';
  /** What somebody has typed of a contribution: it goes back as it came. */
  contributionType?: unknown;
  inputType?: unknown;
  inputAmount?: unknown;
  inputPeriod?: unknown;
  allocationFrequency?: unknown;
  allocationHistory?: unknown;
}
