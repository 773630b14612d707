import { idsAsStrings, inLanguage, optionalRecord, page, record, rows } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';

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
  /** Of whoever started it. */
  requestId?: string;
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
  /** Why somebody failed: one of `copyFailures`, or a newer code. */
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
/** Why somebody can’t be copied. */
export const copyFailures = { ALREADY_THERE: 'ALREADY_THERE', NO_TAX_ID: 'NO_TAX_ID' } as const;
/** Why a job is refused as a whole. */
export const copyRefusals = { SAME_COMPANY: 'COPY_SAME_COMPANY', TOO_MANY: 'COPY_TOO_MANY', NOT_ALLOWED: 'COPY_NOT_ALLOWED' } as const;
/** The most people that one job takes. */
export const MAX_COPY_WORKERS_SELECTIONS = 250;

export interface PersonToCopy {
  weid: string;
  directoryStyleName?: string;
  employeeId?: string;
  workerImgGuid?: string;
}
export interface PeopleToCopySearch {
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

export const copyService = restService(
  'tovlik.people.remote.url',
  {
    /** All jobs that a company is the source or the target of, the latest first; or some of them, by their ids. */
    jobs: page(post<CopyJob, { copyJobIds?: readonly string[]; page?: number; size?: number }>()('/party-rem/companies/:caid/copy-jobs')),
    people: rows(get<CopiedPerson>()('/party-rem/companies/:caid/copy-jobs/:copyJobId?additionalCaid=:additionalCaid')),
    progress: rows(
      post<CopiedPerson, { copyJobDetailsIds: readonly string[] }>()(
        '/party-rem/companies/:caid/copy-jobs/progress?additionalCaid=:additionalCaid',
      ),
    ),
    search: record(
      post<{ largeClient?: boolean; partyList?: PersonToCopy[] }, PeopleToCopySearch>()('/party-rem/copy-jobs/people', { retryCount: 2 }),
    ),
    /** Where the user may copy people to. */
    targets: rows(get<CompanyChoice>()('/party-rem/companies/:caid/copy-jobs/targets')),
    start: optionalRecord(post<CopyJob, NewCopyJob>()('/party-rem/companies/:caid/copy-jobs/new', { changesClient: true })),
  },
  { ...inLanguage, ...idsAsStrings },
);

/** Its job, which may only stand in the list. Undefined where that doesn’t tell who has started what. */
export async function startCopying(caid: string, job: NewCopyJob): Promise<CopyJob | undefined> {
  const started = await copyService.start({ caid }, job);
  if (started) return started;
  const latest = await copyService.jobs({ caid }, { page: 0, size: 5 }).catch(() => undefined);
  return latest?.rows.find(({ requestId }) => requestId === job.requestId);
}
