import {
  area,
  forUser,
  onlyIf,
  type Routes,
  refuse,
  type SandboxRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { isEmptyObject } from 'es-toolkit';
import {
  hiringConfigurations,
  hiringPartnerAppId,
  jobStatuses,
  superAdministratorRole,
} from '../src/job-board/codes';
import type {
  ActiveJobs,
  BudgetInput,
  CandidatesAnswer,
  JobAnswer,
  JobBoardAccess,
  JobInput,
  PostedJobsAnswer,
  SubmittedJob,
} from '../src/job-board/records';
import { canConnectJobBoard, canPostJobs, JobBook } from './jobs-book';
import { budgetFault, faultsIn, isMalformed, refuseWith } from './jobs-input';
import { jobBoardAddresses, jobBoardSiteRoutes } from './jobs-pages';

declare module '@vandrel/sandbox/world' {
  interface Books {
    jobs: JobBook;
  }
}
type AreaRequest = SandboxRequest<'jobs'>;

const done = <Content extends object>(content: Content): Content & JobAnswer => ({
  httpStatusCode: 200,
  ...content,
});

/** Wraps requests that need a working connection to the job board. */
const connected = onlyIf(
  ({ book }: AreaRequest) => book.isConnected && !book.isConnectionExpired,
  401,
);
const unlocked = (work: (asked: AreaRequest) => unknown) =>
  connected((asked) =>
    asked.book.isLocked
      ? refuseWith([{ id: 'JOB121' }, { id: 'JOB122' }], asked, 403)
      : work(asked),
  );

const list = ({ book }: AreaRequest): PostedJobsAnswer =>
  done({
    jobs: book.jobs.map((job) => {
      const { title, status, postedAt, budget, requestId } = job;
      return {
        id: book.idOf(job),
        title,
        status,
        dateTicks: postedAt.getTime(),
        budget,
        ...sandboxOnly({ requestId }),
      };
    }),
  });

function submit(asked: AreaRequest): SubmittedJob {
  const { book, body } = asked;
  const input: JobInput = body ?? {};
  const known = findByRequestId(asked, input.requestId, book.jobs, ({ requestId }) => requestId);
  if (known) return done({ id: book.idOf(known) });
  if (isMalformed(input))
    return refuse(400, { reason: 'See `JobInput` in `apps/hiring/src/job-board/records`.' });
  const faults = faultsIn(input);
  if (faults.length > 0) return refuseWith(faults, asked);
  const { title, status, requestId } = input;
  const job = book.add({ title: title.trim(), status, requestId });
  return done({ id: book.idOf(job) });
}

function sponsor({ book, body, parameters, language, world }: AreaRequest): JobAnswer {
  const job = book.find(parameters['jobid']) ?? refuse(404);
  const input: BudgetInput = body ?? {};
  const endsSponsorship = isEmptyObject(input);
  const fault = endsSponsorship ? undefined : budgetFault(input, world.now());
  if (fault === 'malformed')
    return refuse(400, { reason: 'See `BudgetInput` in `apps/hiring/src/job-board/records`.' });
  if (fault) return refuseWith(fault, { language });
  const { amount, plan, endDate } = input;
  job.budget = endsSponsorship ? undefined : { amount, plan, endDate };
  return done({});
}

function candidates({ book, parameters }: AreaRequest): CandidatesAnswer {
  const job = book.find(parameters['jobId']);
  return job ? done({ candidates: book.candidatesOf(job) }) : refuse(404);
}

/** The token can't be read. The page only checks whether it exists. */
function hasToken({ request, book }: AreaRequest): void {
  if (request.method !== 'HEAD') refuse(405);
  if (!book.isConnected) refuse(404);
}

function disconnect({ book }: AreaRequest): void {
  if (!book.isConnected) refuse(404);
  Object.assign(book, { isConnected: false, isConnectionExpired: false });
}

/** Users who can't post jobs also get a response. */
const access = forUser(({ companies, parameters: { caid } }): JobBoardAccess => {
  // The partners of this company don't respond.
  if (caid === 'A10130') return refuse(503);
  return { httpStatusCode: companies.some((company) => company.caid === caid) ? 200 : 403 };
});

const security = '/rest_hiring/security/account/:caid';
const jobsOf = '/rest_hiring/jobs/account/:caid';
const routes: Routes<'jobs'> = {
  'GET /rest_hiring/account/:caid/jobPosting/access': () => new Response('true'),
  [`GET ${security}/jobs/tile`]: access,
  [`GET ${security}/token`]: hasToken,
  [`DELETE ${security}/token`]: disconnect,
  [`GET ${jobsOf}/count`]: connected(
    ({ book }): ActiveJobs =>
      done({
        activeJobCount: book.jobs.filter(({ status }) => status === jobStatuses.active).length,
      }),
  ),
  [`GET ${jobsOf}`]: unlocked(list),
  [`POST ${jobsOf}`]: unlocked(submit),
  [`PUT ${jobsOf}/budget/:jobid`]: unlocked(sponsor),
  'GET /rest_hiring/candidates/account/:caid': unlocked(candidates),
};

export const jobs = area('jobs', {
  canAsk: canPostJobs,
  book: (company, world) => new JobBook(company, world),
  routes: { ...routes, ...jobBoardSiteRoutes },
  roles: (user, company) =>
    canPostJobs(user, company) && canConnectJobBoard(user) ? [superAdministratorRole] : [],
  configurations: ({ caid }) => (caid === 'A10123' ? [hiringConfigurations.controlled] : []),
  registry: { urlPrefix: { nonCdn: jobBoardAddresses } },
  applications: [
    // Only the HR Center opens this application.
    {
      id: hiringPartnerAppId,
      name: 'Job board',
      es: 'Bolsa de trabajo',
      isHidden: true,
      modes: ['admin'],
      filters: { products: ['HR'] },
      for: ['admin'],
    },
  ],
});
