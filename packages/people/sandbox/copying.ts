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
import { peopleMeant } from './search';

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
const copying = onlyIf((asked: AreaRequest) => mayAdd(asked, asked.company));

/** Returns the person's name as the directory of their company shows it. */
function calledIn(
  { world }: SandboxUserRequest,
  company: Company,
  person: CopyJobPerson['person'],
): string {
  const { displayFirstName, displayLastName } = displayNamesOf(
    person,
    world.book('people', company).factsOf(person),
  );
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
  status: copyJobsOf(asked.world).statusWithin(job, one),
  ...(one.copy && { target: { workerId: one.copy.weid, caid: job.target.caid } }),
  ...sandboxOnly({ name: calledIn(asked, job.source, one.person), reason: one.reason }),
});

const jobsOf = ({ world, company }: AreaRequest) =>
  copyJobsOf(world).jobs.filter(({ source, target }) => [source, target].includes(company));
/**
 * Returns the jobs between two companies. The request contains the current company and the other
 * one.
 */
const jobsWithOther = (asked: AreaRequest) =>
  jobsOf(asked).filter(
    ({ source, target }) =>
      (source === asked.company ? target : source).caid === asked.parameters['additionalCaid'],
  );

function jobs(asked: AreaRequest): unknown {
  const {
    copyJobIds,
    page = 0,
    size = 5,
  }: { copyJobIds?: string[]; page?: number; size?: number } = asked.body ?? {};
  const found = jobsOf(asked).filter(({ id }) => copyJobIds?.includes(id) ?? true);
  const shown = found.slice(page * size, (page + 1) * size);
  return answer(
    shown.map((job) => jobRecord(asked, job)),
    { pagination: { total: found.length } },
  );
}

function withheldFrom(asked: AreaRequest): WithheldData {
  const may = permissionsOf(asked.user, asked.company);
  const fields = (Object.keys(guardedFieldRights) as GuardedField[]).filter(
    (field) => !isFullyVisible(may[field]),
  );
  const pay = !isFullyVisible(rightOf(asked, 'V1_PAYRATE_SALARY_AMOUNTS'));
  return { facts: pay ? [...fields, 'salary'] : fields, pay };
}

function start(asked: AreaRequest): unknown {
  const { world, company, companies, book } = asked;
  const wished: NewCopyJob = asked.body ?? {};
  const copies = copyJobsOf(world);
  const known = findByRequestId(asked, wished.requestId, copies.jobs, ({ requestId }) => requestId);
  if (known) return answer(jobRecord(asked, known));
  const weids = uniq(wished.weids ?? []);
  const people = compact(weids.map(book.find, book)).filter((person) => maySee(asked, person));
  if (people.length === 0 || people.length < weids.length)
    return refuse(400, [], 'Name people of the company as “weids”.');
  const target = companies.find(({ caid }) => caid === wished.targetCaid);
  const checks = [
    [target === company, SAME_COMPANY],
    [!target || !mayAdd(asked, target), NOT_ALLOWED],
    [weids.length > MAX_COPY_WORKERS_SELECTIONS, TOO_MANY],
  ] as const;
  const [, id] = checks.find(([isWrong]) => isWrong) ?? [];
  if (id) return refuseWith(id, asked);
  return answer(
    jobRecord(asked, copies.start(company, target!, people, wished, withheldFrom(asked))),
  );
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
  const found = companies.flatMap((company) =>
    peopleMeant(asked, asked.world.book('people', company), filters?.workersFilter, searchText).map(
      (person) => ({ company, person }),
    ),
  );
  if (found.length > largeClientSize) return answer({ largeClient: true, partyList: [] });
  const partyList = found.map(
    ({ company, person }): PersonToCopy => ({
      weid: person.weid,
      directoryStyleName: calledIn(asked, company, person),
      employeeId: person.employeeNumber || undefined,
      workerImgGuid: person.photoId,
    }),
  );
  return answer({ largeClient: false, partyList });
});

const all = '/party-rem/companies/:caid/copy-jobs';
export const copyingRoutes: Routes<'people'> = {
  'POST /party-rem/copy-jobs/people': search,
  [`POST ${all}`]: copying(jobs),
  [`POST ${all}/new`]: copying(forClientChanges(start)),
  [`GET ${all}/targets`]: copying((asked) =>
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
  [`POST ${all}/progress`]: copying((asked) => {
    const ids: string[] = asked.body?.copyJobDetailsIds ?? [];
    return answer(
      jobsWithOther(asked).flatMap((job) =>
        job.people.filter(({ id }) => ids.includes(id)).map((one) => personRecord(asked, job, one)),
      ),
    );
  }),
  [`GET ${all}/:copyJobId`]: copying((asked) => {
    const job = jobsWithOther(asked).find(({ id }) => id === asked.parameters['copyJobId']);
    return job ? answer(job.people.map((one) => personRecord(asked, job, one))) : refuse(404);
  }),
};
