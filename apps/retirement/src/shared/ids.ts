/** Test ids. */
export const ids = {
  TRAIL: 'retirement.breadcrumb',
  TITLE: 'retirement.title',
  PICTURE: 'retirement.picture',
  COMPANY: 'retirement.company',
  CHANGE_COMPANY: 'retirement.changeCompany',
  EMPTY: 'retirement.empty',
  CLOSED: 'retirement.closed',
  PAY_HIDDEN: 'retirement.payHidden',
  SUM: 'retirement.sum',
  /** Followed by the id of the page that the card leads to. */
  WAY: 'retirementDashboard.way',
  PLAN: 'retirementDashboard.plan',
} as const;
