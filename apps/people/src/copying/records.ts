/** Jobs of the service that copy people from one company into another. */
export interface CopyJob {
  copyJobId: string;
  sourceCaid: string;
  targetCaid: string;
  sourceClientLegalName?: string;
  targetClientLegalName?: string;
  createdOn?: string;
  /** One of `copyStatuses`. */
  copyJobStatus?: string;
  /** Of its people. */
  total?: number;
  completed?: number;
}
/** One person of a job. */
export interface CopiedPerson {
  id: string;
  jobId: string;
  name?: string;
  status?: string;
  /** As the target company knows them, once they are there. */
  target?: { workerId?: string; caid?: string };
  /** Why somebody failed. */
  reason?: string;
}
export const copyStatuses = {
  WAITING: 'WAITING',
  IN_PROGRESS: 'IN_PROGRESS',
  COMPLETED: 'COMPLETED',
  /** Some of its people have failed. */
  COMPLETED_WITH_ERRORS: 'COMPLETED_WITH_ERRORS',
  FAILED: 'FAILED',
} as const;

export interface NewCopyJob {
  /** Named by the page: sent again after a lost answer, it is the same job. */
  requestId: string;
  targetCaid: string;
  weids: readonly string[];
  sendQuonInvite: boolean;
  assignNewHireTasks: boolean;
}
/** Why a job is refused as a whole. */
export const copyRefusals = { SAME_COMPANY: 'COPY_SAME_COMPANY', TOO_MANY: 'COPY_TOO_MANY', NOT_ALLOWED: 'COPY_NOT_ALLOWED' } as const;
/** The most people that one job takes. */
export const MAX_COPY_WORKERS_SELECTIONS = 250;

export interface FoundPerson {
  weid: string;
  directoryStyleName?: string;
  employeeId?: string;
  workerImgGuid?: string;
}
export interface PeopleSearch {
  caids: readonly string[];
  filters: {
    workersFilter: { employmentStatuses: readonly string[]; employmentTypes: readonly string[]; includeCompanyContractors: boolean };
  };
  searchText: string;
  largeClientSize: number;
}
export interface CompanyChoice {
  caid: string;
  displayName?: string;
  displayId?: string;
  /** New people there are given tasks. */
  hasOnboarding?: boolean;
}
