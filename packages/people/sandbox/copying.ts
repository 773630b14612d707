import {
  forUser,
  onlyIf,
  type Routes,
  refuse,
  type SandboxUserRequest,
  sandboxOnly,
} from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import {
  createRefuseWith,
  forClientChanges,
  pairedRefusalTranslator,
} from '@vandrel/sandbox/refusals';
import { isFullyVisible } from '@vandrel/sandbox/services/landing';
import type { Company } from '@vandrel/sandbox/world';
import { compact, uniq } from 'es-toolkit';
import { guardedFieldRights } from '../src/codes/codes';
import {
  type CompanyChoice,
  type CopiedPerson,
  type CopyJob,
  copyRefusals,
  MAX_COPY_WORKERS_SELECTIONS,
  type NewCopyJob,
  type PeopleToCopySearch,
  type PersonToCopy,
} from '../src/copying/copying';
import { type CopyJobPerson, copyJobsOf, type KeptCopyJob, type WithheldData } from './copies';
import { hasOnboardingTracker } from './onboarding';
import { displayNamesOf } from './person-records';
import { answer } from './personal';
import { type AreaRequest, type GuardedField, maySee, permissionsOf, rightOf } from './rights';
import { findPeople } from './search';

const { SAME_COMPANY, TOO_MANY, NOT_ALLOWED } = copyRefusals;
const message = pairedRefusalTranslator({
  [SAME_COMPANY]: [
    'They already work there. Choose another company.',
    'Ya trabajan ahí. Elija otra empresa.',
  ],
  [TOO_MANY]: [
    `You can copy up to ${MAX_COPY_WORKERS_SELECTIONS} people at a time.`,
    `Puede copiar hasta ${MAX_COPY_WORKERS_SELECTIONS} personas a la vez.`,
  ],
  [NOT_ALLOWED]: [
    'You can’t add people to that company.',
    'Usted no puede agregar personas a esa empresa.',
  ],
});
const refuseWith = createRefuseWith(message);

const mayAdd = ({ user }: Pick<SandboxUserRequest, 'user'>, company: Company) =>
  permissionsOf(user, company).people.enableFull === true;
const forAllowedUsers = onlyIf((asked: AreaRequest) => mayAdd(asked, asked.company));

/** Returns the person's name as the directory of their company shows it. */
function directoryNameOf(
  { world }: SandboxUserRequest,
  company: Company,
  person: CopyJobPerson['person'],
): string {
  const facts = world.book('people', company).factsOf(person);
  const { displayFirstName, displayLastName } = displayNamesOf(person, facts);
  return person.companyName ?? compact([displayLastName, displayFirstName]).join(', ');
}

function jobRecord({ world }: AreaRequest, job: KeptCopyJob): CopyJob {
  const { id, source, target, createdOn, people, requestId } = job;
  return {
    copyJobId: id,
    sourceCaid: source.caid,
    targetCaid: target.caid,
    createdOn,
    copyJobStatus: copyJobsOf(world).statusOf(job),
    sourceClientLegalName: source.name,
    targetClientLegalName: target.name,
    ...sandboxOnly({
      requestId,
      total: people.length,
      completed: people.filter(({ copy }) => copy).length,
    }),
  };
}
const personRecord = (asked: AreaRequest, job: KeptCopyJob, one: CopyJobPerson): CopiedPerson => ({
  id: one.id,
  jobId: job.id,
  status: copyJobsOf(asked.world).statusOfPerson(job, one),
  ...(one.copy && { target: { workerId: one.copy.weid, caid: job.target.caid } }),
  ...sandboxOnly({ name: directoryNameOf(asked, job.source, one.person), reason: one.reason }),
});

const jobsOf = ({ world, company }: AreaRequest) =>
  copyJobsOf(world).jobs.filter(({ source, target }) => [source, target].includes(company));
/**
 * Returns the jobs between two companies. The request contains the current company and the other
 * one.
 */
const jobsWithOther = (asked: AreaRequest) =>
  jobsOf(asked).filter(({ source, target }) => {
    const other = source === asked.company ? target : source;
    return other.caid === asked.parameters['additionalCaid'];
  });

function listJobs(asked: AreaRequest): unknown {
  const {
    copyJobIds,
    page = 0,
    size = 5,
  }: { copyJobIds?: string[]; page?: number; size?: number } = asked.body ?? {};
  const requestedJobs = jobsOf(asked).filter(({ id }) => copyJobIds?.includes(id) ?? true);
  const jobsOnPage = requestedJobs.slice(page * size, (page + 1) * size);
  return answer(
    jobsOnPage.map((job) => jobRecord(asked, job)),
    { pagination: { total: requestedJobs.length } },
  );
}

function withheldFrom(asked: AreaRequest): WithheldData {
  const permissions = permissionsOf(asked.user, asked.company);
  const fields = (Object.keys(guardedFieldRights) as GuardedField[]).filter(
    (field) => !isFullyVisible(permissions[field]),
  );
  const pay = !isFullyVisible(rightOf(asked, 'V1_PAYRATE_SALARY_AMOUNTS'));
  return { facts: pay ? [...fields, 'salary'] : fields, pay };
}

function startJob(asked: AreaRequest): unknown {
  const { world, company, companies, book } = asked;
  const wished: NewCopyJob = asked.body ?? {};
  const copyJobs = copyJobsOf(world);
  const startedBefore = findByRequestId(
    asked,
    wished.requestId,
    copyJobs.jobs,
    ({ requestId }) => requestId,
  );
  if (startedBefore) return answer(jobRecord(asked, startedBefore));
  const weids = uniq(wished.weids ?? []);
  const people = compact(weids.map(book.find, book)).filter((person) => maySee(asked, person));
  if (people.length === 0 || people.length < weids.length)
    return refuse(400, { reason: 'Name people of the company as “weids”.' });
  const target = companies.find(({ caid }) => caid === wished.targetCaid);
  if (target === company) return refuseWith(SAME_COMPANY, asked);
  if (!target || !mayAdd(asked, target)) return refuseWith(NOT_ALLOWED, asked);
  if (weids.length > MAX_COPY_WORKERS_SELECTIONS) return refuseWith(TOO_MANY, asked);
  const job = copyJobs.start(company, target, people, wished, withheldFrom(asked));
  return answer(jobRecord(asked, job));
}

/** Searches for people to copy. If it finds too many, the list is empty. */
const search = forUser((asked) => {
  const {
    caids = [],
    filters,
    searchText,
    largeClientSize = MAX_COPY_WORKERS_SELECTIONS,
  }: Partial<PeopleToCopySearch> = asked.body ?? {};
  const companies = asked.companies.filter(
    (company) => caids.includes(company.caid) && mayAdd(asked, company),
  );
  if (companies.length === 0) return refuse(403);
  const found = companies.flatMap((company) => {
    const book = asked.world.book('people', company);
    const people = findPeople(asked, book, filters?.workersFilter, searchText);
    return people.map((person) => ({ company, person }));
  });
  if (found.length > largeClientSize) return answer({ largeClient: true, partyList: [] });
  const partyList = found.map(
    ({ company, person }): PersonToCopy => ({
      weid: person.weid,
      directoryStyleName: directoryNameOf(asked, company, person),
      employeeId: person.employeeNumber || undefined,
      workerImgGuid: person.photoId,
    }),
  );
  return answer({ largeClient: false, partyList });
});

const copyJobsPath = '/party-rem/companies/:caid/copy-jobs';
export const copyingRoutes: Routes<'people'> = {
  'POST /party-rem/copy-jobs/people': search,
  [`POST ${copyJobsPath}`]: forAllowedUsers(listJobs),
  [`POST ${copyJobsPath}/new`]: forAllowedUsers(forClientChanges(startJob)),
  [`GET ${copyJobsPath}/targets`]: forAllowedUsers((asked) =>
    answer(
      asked.companies
        .filter((company) => company !== asked.company && mayAdd(asked, company))
        .map(
          (company): CompanyChoice => ({
            caid: company.caid,
            displayName: company.name,
            displayId: company.displayId,
            hasOnboarding: hasOnboardingTracker(company),
          }),
        ),
    ),
  ),
  [`POST ${copyJobsPath}/progress`]: forAllowedUsers((asked) => {
    const ids: string[] = asked.body?.copyJobDetailsIds ?? [];
    const records = jobsWithOther(asked).flatMap((job) =>
      job.people.map((person) => personRecord(asked, job, person)),
    );
    return answer(records.filter(({ id }) => ids.includes(id)));
  }),
  [`GET ${copyJobsPath}/:copyJobId`]: forAllowedUsers((asked) => {
    const job = jobsWithOther(asked).find(({ id }) => id === asked.parameters['copyJobId']);
    return job ? answer(job.people.map((one) => personRecord(asked, job, one))) : refuse(404);
  }),
};
