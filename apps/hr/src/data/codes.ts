/** What the HR services and the page call by the same names. */

export const eventKinds = { birthday: 'Birthday', anniversary: 'Anniversary', nextRaise: 'NextRaise', custom: 'Custom' } as const;
/** What employees ask for in place of kinds: what is their own, and what they are invited to. */
export const ownEventKinds = { people: 'WorkerOnly', custom: 'CustomSummary' } as const;

export const workerStatuses = { active: 'ACTIVE', inactive: 'INACTIVE', terminated: 'TERMINATED' } as const;
export const workerTypes = {
  employee: 'EMPLOYEE',
  independentContractor: 'INDEPENDENT_CONTRACTOR',
  companyContractor: 'COMPANY_CONTRACTOR',
} as const;

/** How the account stands under which tax credits for new people are asked for. */
export const needsSignatureStatus = 'needs_signed';
