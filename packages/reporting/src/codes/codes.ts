/** Names and codes that the report services and the portal share. */

/** The data sources for lists of figures. */
export const datamarts = {
  hiringAndTurnover: 'hiringandturnover',
  employees: 'employeelist',
} as const;

export const reportTypes = {
  hiringAndTurnover: 'hiringandturnover',
  employees: 'employeelist',
  performance: 'perfmanagement',
} as const;

/** The report templates to which other screens link. */
export const liveReportTemplates = {
  recentTurnover: 'HRC_HiringTurnoverRecent',
  yearOfTurnover: 'HRC_HiringTurnover12Mos',
  employees: 'HRC_EEListings',
  employeesByType: 'HRC_EEListings_WorkerType',
} as const;

/** The products for people analytics. `premiumPlus` includes `premium`. */
export const analyticsProducts = { premium: 'VISIER_PRM', premiumPlus: 'VISIER_PRM_PLS' } as const;
