/** What the live reports and the page call by the same names. */

/** Of which whole lists of figures are asked for. */
export const datamarts = { hiringAndTurnover: 'hiringandturnover', employees: 'employeelist' } as const;

export const reportTypes = {
  hiringAndTurnover: 'hiringandturnover',
  employees: 'employeelist',
  performance: 'perfmanagement',
} as const;

/** The templates that other screens lead to. */
export const liveReportTemplates = {
  recentTurnover: 'HRC_HiringTurnoverRecent',
  yearOfTurnover: 'HRC_HiringTurnover12Mos',
  employees: 'HRC_EEListings',
  employeesByType: 'HRC_EEListings_WorkerType',
} as const;

/** The products of the people analytics: of the second the first is a part. */
export const analyticsProducts = { premium: 'VISIER_PRM', premiumPlus: 'VISIER_PRM_PLS' } as const;
