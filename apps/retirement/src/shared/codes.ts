/** What the retirement service and the page call by the same names. */

/** By these, companies and people link to what can be asked about them. */
export const rels = {
  /** Of a company: GET answers `RetirementWorkers`. */
  workers: 'retirementWorkers',
  /** Of a company: `/employees` below it is read, added to, patched; `/employees/bulk` takes a spreadsheet, `/templates/nprCensus` answers an empty one. */
  census: 'employeeCensus',
  /** Of a company: GET answers `PlanElections`, whose envelope may link to the draft as `planAmendment`. */
  elections: 'planElections',
  amendment: 'planAmendment',
  /** Of a company: whom it can ask. */
  contacts: 'planContacts',
  /** Of one of its people: GET answers `PlanClassification`, PATCH takes it. */
  classification: 'employeeClassification',
} as const;

export const employmentStatuses = { ACTIVE: 'ACTIVE', INACTIVE: 'INACTIVE', TERMINATED: 'TERMINATED' } as const;
export const taxPayerIdTypes = { SSN: 'SSN' } as const;

/** Highly compensated, and why. The first one isn’t. */
export const hceTypes = { NON_HCE: 1, COMPENSATION: 2, OWNER: 3, FAMILY: 4 } as const;
/** A key employee, and why. The first one isn’t. */
export const keyTypes = { NON_KEY: 1, OFFICER: 2, FIVE_PERCENT_OWNER: 3, ONE_PERCENT_OWNER: 4, FAMILY: 5 } as const;
/** Why somebody takes no part in the plan. */
export const excludeTypes = {
  NONE: 'NONE',
  UNION: 'UNION',
  NONRESIDENT: 'NONRESIDENT',
  LEASED: 'LEASED',
  PLAN_TERMS: 'PLAN_TERMS',
} as const;
export const wageEarnerTypes = { HOURLY: 'HOURLY', SALARIED: 'SALARIED', COMMISSIONED: 'COMMISSIONED' } as const;

/** The same two, as a classification knows them. */
export const highlyCompensatedEmployeeTypes = ['nonHighlyCompensated', 'compensation', 'owner', 'familyOfOwner'] as const;
export const keyEmployeeTypes = ['nonKey', 'officer', 'fivePercentOwner', 'onePercentOwner', 'familyOfOwner'] as const;

/** What an administrator may open. */
export const retirementApps = {
  landing: 'RetirementLandingPageApp',
  dashboard: 'RetirementDashboardApp',
  employees: 'RetirementEmployeeDataApp',
} as const;

/** What the help center explains, by the ids of its articles. */
export const helpArticles = {
  classifications: 'retirement-classifications',
  employeeData: 'retirement-employee-data',
} as const;
