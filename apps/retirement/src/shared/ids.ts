/** For tests and automation. */
export const ids = {
  TRAIL: 'retirement.breadcrumb',
  TITLE: 'retirement.title',
  PICTURE: 'retirement.picture',
  COMPANY: 'retirement.company',
  CHANGE_COMPANY: 'retirement.changeCompany',
  EMPTY: 'retirement.empty',
  PLAN: 'retirementDashboard.plan',
} as const;
