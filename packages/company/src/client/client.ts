import {
  asStrings,
  done,
  mapAnswer,
  optionalRecord,
  record,
  recordWithEnvelope,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { htmlregistry, serviceBase } from '@vandrel/framework/page';
import { del, get, post, put, remoteOperation, restService } from '@vandrel/framework/rest-service';
import { guarded, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { userInfo } from '@vandrel/framework/user';
import { isPlainObject, mapValues } from 'es-toolkit';
import { dto } from '../contracts/contracts';
import type {
  AccountAddress,
  AddressSearch,
  CompanyJob,
  CompanyJobs,
  DeliveryPackage,
  JobFile,
  JobOutcome,
  JobScan,
  LaborAssignment,
  LaborDistribution,
  LaborProposalRequest,
  NewPackageOverride,
  PackageChange,
  PackageContents,
  PackageOverride,
  SavedLaborAssignments,
  UnitSummary,
} from '../records/records';

/**
 * The address part by which the service for the firm's staff is recognised. It has its own switch.
 */
const { VITE_SUPPORT_SITE } = import.meta.env;
const supportSite: string = VITE_SUPPORT_SITE || '//support.';

/**
 * Returns the address of the new service if it is switched on for this site, and otherwise that of
 * the old one.
 */
export function companyBase(): string {
  const newer = serviceBase('quon.company.remote.url');
  const older = serviceBase('tovlik.company.remote.url');
  const site = newer.includes(supportSite) ? 'INTERNAL' : 'EXTERNAL';
  const switchName = `COMPANY_VURUROZO_REPLACEMENT_${site}_ACTIVE`;
  const isNewerOn = htmlregistry.featureSwitches?.[switchName] === 'true';
  return (isNewerOn && newer) || older || '/company-rem';
}

/** Requests about deliveries contain the company's account number and the user's guid. */
export const clientAccountOf = ({ caid, displayId }: ClientSelectionItem) => ({
  caid,
  cltAcctNbr: displayId,
  guid: userInfo().guid,
});
export type ClientAccount = ReturnType<typeof clientAccountOf>;
const accountQuery = 'cltacctnbrs=CA::cltAcctNbr&userguid=QELSSO::guid';

/**
 * Reported when a company's jobs, labor distribution or deliveries have changed. Everything that
 * shows them follows these.
 */
export const JOBS_CHANGED = 'vandrel.app.company.jobs.changed';
export const LABOR_CHANGED = 'vandrel.app.company.labor.changed';
export const PACKAGES_CHANGED = 'vandrel.app.company.packages.changed';

const change = { changesClient: true };
const changesJobs = { ...change, tells: JOBS_CHANGED };

/** Other ids, such as those of packages and addresses, stay numbers. */
const idsAsTexts = asStrings(
  /^id$|^entityKey$|^(dpsDm|temporaryDeliveryOverride|overrideEvent|payPeriod|clientProduct)Id$|Code$/,
);
/** Some services send the first and last day of jobs as texts, such as "2027-01-08". */
function withCalendarDates(value: any, name?: PropertyKey): any {
  if (Array.isArray(value)) return value.map((one) => withCalendarDates(one));
  if ((name === 'startDate' || name === 'endDate') && /^\d{4}-\d\d-\d\d/.test(value))
    return CalendarDate.of(value.slice(0, 10));
  return isPlainObject(value) ? mapValues(value, withCalendarDates) : value;
}

const calls = restService(
  companyBase,
  {
    jobs: record(get<CompanyJobs>()('/:caid/jobs')),
    saveJob: optionalRecord(
      post<CompanyJob, { job: CompanyJob }>()('/:caid/jobs', changesJobs),
      'job',
    ),
    /** Returns the result for each job, in the same order. */
    saveJobs: mapAnswer(
      rows(
        post<JobOutcome, { jobs: readonly CompanyJob[] }>()('/:caid/jobs/several', changesJobs),
        'jobs',
      ),
      // Services may leave out an empty list.
      (outcomes) => outcomes.map((outcome) => ({ ...outcome, faults: outcome.faults ?? [] })),
    ),
    /** Reads the jobs in a file, but doesn't save them. */
    scanImport: recordWithEnvelope(
      post<JobScan['data'] & Pick<JobScan, 'status'>, JobFile>()('/:caid/jobs/scan'),
    ),

    laborDistribution: record(get<LaborDistribution>()('/:caid/laborassignments')),
    proposeLaborAssignments: rows(
      post<LaborAssignment, LaborProposalRequest>()('/:caid/laborassignments/generate'),
      'laborAssignments',
    ),
    /**
     * Saves labor assignments. If some of them exist already, the others are saved, and the
     * response contains the message STATUS120. Any other error prevents all from being saved.
     */
    saveLaborAssignments: recordWithEnvelope(
      post<SavedLaborAssignments, { laborAssignments: readonly LaborAssignment[] }>()(
        '/:caid/laborassignments',
        {
          ...change,
          tells: LABOR_CHANGED,
        },
      ),
    ),

    packages: rows(
      get<DeliveryPackage>()(`/:caid/deliverypackages?${accountQuery}`),
      'deliveryPackages',
    ),
    changePackage: done(
      put<unknown, PackageChange>()(`/:caid/deliverypackages/:packageid?${accountQuery}`, {
        ...change,
        tells: PACKAGES_CHANGED,
      }),
    ),
    contents: rows(
      get<PackageContents['content'][number]>()(
        `/:caid/deliverypackages/contents?${accountQuery}&packageids=:packageids`,
      ),
    ),
    /**
     * Returns the changed packages from a check date on. With the projection "payperiod", it
     * returns all packages of that pay period. Those that weren't changed have no override id and
     * no event id.
     */
    overrides: rows(
      get<PackageOverride>()(
        `/:caid/deliverypackages/overrides?${accountQuery}&asOf=:asOf?&payPeriodId=:payPeriodId?&projection=:projection?`,
      ),
      'packageOverrides',
    ),
    /**
     * Changing a delivery takes several requests, so the caller has to report the change
     * afterwards. Some services return the created override. The check dates are processed in
     * order: if one is refused, the previous ones stay changed. The status 409 means that the
     * delivery method isn't possible.
     */
    createOverrides: optionalRecord(
      post<object, NewPackageOverride>()(
        `/:caid/deliverypackages/:packageid/overrides?${accountQuery}`,
        change,
      ),
    ),
    deleteOverrides: done(
      del()(
        `/:caid/deliverypackages/:packageid/overrides/:deliveryoverrideid?${accountQuery}&overrideeventids=:overrideeventids`,
        change,
      ),
    ),
    addresses: rows(post<AccountAddress, AddressSearch>()('/:caid/clientaccountaddresses/search')),

    units: record(
      remoteOperation<UnitSummary>()<{ caid: string }>(
        '/do/json/companyOrganizationRemote/getOrganizationSummary',
        ({ caid }) =>
          Object.assign(new dto.GetOrganizationSummaryRequest(), {
            caid,
            companyDateFilter: null,
            includeWorkerCount: false,
          }),
      ),
    ),
  },
  {
    ...textsInUserLanguage,
    records: (data, textOf) => withCalendarDates(idsAsTexts.records!(data, textOf)),
  },
);
const shift = { differentialAmount: 'pay' } as const;
const job = { shift } as const;
const assignment = { rate: { amount: 'pay' }, shift } as const;
/** The settings of a company. */
export const companyService = guarded(calls, ({ caid }) => rightsOrNone(caid, rightCodes), {
  jobs: { jobs: job, shifts: shift },
  saveJob: job,
  laborDistribution: { laborAssignments: assignment, shifts: shift },
  proposeLaborAssignments: assignment,
  saveLaborAssignments: { laborAssignments: assignment },
});
