/** The codes that the HR services use. */

export const eventKinds = {
  birthday: 'Birthday',
  anniversary: 'Anniversary',
  nextRaise: 'NextRaise',
  custom: 'Custom',
} as const;
/**
 * The event types that employees request: their own events, and the custom events to which they are
 * invited.
 */
export const ownEventKinds = { people: 'WorkerOnly', custom: 'CustomSummary' } as const;

export const workerStatuses = {
  active: 'ACTIVE',
  inactive: 'INACTIVE',
  terminated: 'TERMINATED',
} as const;
export const workerTypes = {
  employee: 'EMPLOYEE',
  independentContractor: 'INDEPENDENT_CONTRACTOR',
  companyContractor: 'COMPANY_CONTRACTOR',
} as const;

/** The status of a tax credit account that the company still has to sign for. */
export const needsSignatureStatus = 'needs_signed';
