import {
  idsAsStrings,
  optionalRecord,
  page,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';

/** A job that copies people from one company to another. */
export interface CopyJob {
  copyJobId: string;
  sourceCaid: string;
  targetCaid: string;
  sourceClientLegalName?: string;
  targetClientLegalName?: string;
  createdOn?: string;
  /** One of `copyStatuses`. */
  copyJobStatus?: string;
  /** The id that the page has sent with the request. */
  requestId?: string;
  /** The number of people in the job. */
  total?: number;
  completed?: number;
}
export interface CopiedPerson {
  id: string;
  jobId: string;
  name?: string;
  status?: string;
  /** The person's ids in the target company. Only set after they were copied. */
  target?: { workerId?: string; caid?: string };
  /**
   * Why the person couldn't be copied. One of `copyFailures`, or a code that the portal doesn't
   * know yet.
   */
  reason?: string;
}
export const copyStatuses = {
  WAITING: 'WAITING',
  IN_PROGRESS: 'IN_PROGRESS',
  COMPLETED: 'COMPLETED',
  /** Some of the people couldn't be copied. */
  COMPLETED_WITH_ERRORS: 'COMPLETED_WITH_ERRORS',
  FAILED: 'FAILED',
} as const;

export interface NewCopyJob {
  /** An id from the page. If the request is repeated with the same id, no second job is started. */
  requestId: string;
  targetCaid: string;
  weids: readonly string[];
  sendQuonInvite: boolean;
  assignNewHireTasks: boolean;
}
/** Why a single person can't be copied. */
export const copyFailures = { ALREADY_THERE: 'ALREADY_THERE', NO_TAX_ID: 'NO_TAX_ID' } as const;
/** Why a whole job is refused. */
export const copyRefusals = {
  SAME_COMPANY: 'COPY_SAME_COMPANY',
  TOO_MANY: 'COPY_TOO_MANY',
  NOT_ALLOWED: 'COPY_NOT_ALLOWED',
} as const;
/** The maximum number of people in one job. */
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
    workersFilter: {
      employmentStatuses: readonly string[];
      employmentTypes: readonly string[];
      includeCompanyContractors: boolean;
    };
  };
  searchText: string;
  largeClientSize: number;
}
export interface CompanyChoice {
  caid: string;
  displayName?: string;
  displayId?: string;
  /** True if new employees of this company get tasks. */
  hasOnboarding?: boolean;
}

export const copyService = restService(
  'tovlik.people.remote.url',
  {
    /**
     * Returns the jobs from or to a company, the latest first. With `copyJobIds`, returns only
     * these.
     */
    jobs: page(
      post<CopyJob, { copyJobIds?: readonly string[]; page?: number; size?: number }>()(
        '/party-rem/companies/:caid/copy-jobs',
      ),
    ),
    people: rows(
      get<CopiedPerson>()(
        '/party-rem/companies/:caid/copy-jobs/:copyJobId?additionalCaid=:additionalCaid',
      ),
    ),
    progress: rows(
      post<CopiedPerson, { copyJobDetailsIds: readonly string[] }>()(
        '/party-rem/companies/:caid/copy-jobs/progress?additionalCaid=:additionalCaid',
      ),
    ),
    search: record(
      post<{ largeClient?: boolean; partyList?: PersonToCopy[] }, PeopleToCopySearch>()(
        '/party-rem/copy-jobs/people',
        { retryCount: 2 },
      ),
    ),
    /** Returns the companies to which the user can copy people. */
    targets: rows(get<CompanyChoice>()('/party-rem/companies/:caid/copy-jobs/targets')),
    start: optionalRecord(
      post<CopyJob, NewCopyJob>()('/party-rem/companies/:caid/copy-jobs/new', {
        changesClient: true,
      }),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

/**
 * Starts a job, and returns it. If the service doesn't return it, this looks for it in the list.
 * Returns undefined if it can't be identified there.
 */
export async function startCopying(caid: string, job: NewCopyJob): Promise<CopyJob | undefined> {
  const started = await copyService.start({ caid }, job);
  if (started) return started;
  const latest = await copyService.jobs({ caid }, { page: 0, size: 5 }).catch(() => undefined);
  return latest?.rows.find(({ requestId }) => requestId === job.requestId);
}
