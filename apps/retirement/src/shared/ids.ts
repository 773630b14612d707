/** For tests and automation. */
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
  /** A card that leads to another page: ends with the id of that one. */
  WAY: 'retirementDashboard.way',
  PLAN: 'retirementDashboard.plan',
} as const;
