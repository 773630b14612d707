import { asStrings, done, inLanguage, optionalRecord, record, recordWithEnvelope, rows } from '@vandrel/framework/answers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { htmlregistry, serviceBase } from '@vandrel/framework/page';
import { del, get, post, put, remoteOperation, restService } from '@vandrel/framework/rest-service';
import { guarded, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { userInfo } from '@vandrel/framework/user';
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

/** Staff have a newer service of their own. */
const { VITE_SUPPORT_SITE } = import.meta.env;
const supportSite: string = VITE_SUPPORT_SITE || '//support.';

/** The newer service where it is switched on for this site, else the older one. */
export function companyBase(): string {
  const newer = serviceBase('quon.company.remote.url');
  const older = serviceBase('tovlik.company.remote.url');
  const site = newer.includes(supportSite) ? 'INTERNAL' : 'EXTERNAL';
  const isOn = htmlregistry.featureSwitches?.[`COMPANY_VURUROZO_REPLACEMENT_${site}_ACTIVE`] === 'true';
  return (newer && isOn ? newer : older) || '/company-rem';
}

/** What the firm sends out is asked for by the company's account, and by who asks. */
export const clientAccountOf = ({ caid, displayId }: ClientSelectionItem) => ({
  caid,
  cltAcctNbr: displayId,
  guid: userInfo().guid,
});
export type ClientAccount = ReturnType<typeof clientAccountOf>;
const account = 'cltacctnbrs=CA::cltAcctNbr&userguid=QELSSO::guid';

/** Whoever shows a company's jobs, its labor distribution or what is sent to it follows these. */
export const JOBS_CHANGED = 'vandrel.app.company.jobs.changed';
export const LABOR = 'vandrel.app.company.labor.changed';
export const PACKAGES_CHANGED = 'vandrel.app.company.packages.changed';

const change = { changesClient: true };
const changesJobs = { ...change, tells: JOBS_CHANGED };

const calls = restService(
  companyBase,
  {
    jobs: record(get<CompanyJobs>()('/:caid/jobs')),
    saveJob: optionalRecord(post<CompanyJob, { job: CompanyJob }>()('/:caid/jobs', changesJobs), 'job'),
    /** An outcome for each, in their order. */
    saveJobs: rows(post<JobOutcome, { jobs: readonly CompanyJob[] }>()('/:caid/jobs/several', changesJobs), 'jobs'),
    /** Nothing is saved. */
    scanImport: recordWithEnvelope(post<JobScan['data'] & Pick<JobScan, 'status'>, JobFile>()('/:caid/jobs/scan')),

    laborDistribution: record(get<LaborDistribution>()('/:caid/laborassignments')),
    proposeLaborAssignments: rows(post<LaborAssignment, LaborProposalRequest>()('/:caid/laborassignments/generate'), 'laborAssignments'),
    /** Where some are there already, the message STATUS120 says so, and the others are saved. Any other fault keeps all from being saved. */
    saveLaborAssignments: recordWithEnvelope(
      post<SavedLaborAssignments, { laborAssignments: readonly LaborAssignment[] }>()('/:caid/laborassignments', {
        ...change,
        tells: LABOR,
      }),
    ),

    packages: rows(get<DeliveryPackage>()(`/:caid/deliverypackages?${account}`), 'deliveryPackages'),
    changePackage: done(
      put<unknown, PackageChange>()(`/:caid/deliverypackages/:packageid?${account}`, { ...change, tells: PACKAGES_CHANGED }),
    ),
    contents: rows(get<PackageContents['content'][number]>()(`/:caid/deliverypackages/contents?${account}&packageids=:packageids`)),
    /**
     * From a check date on. With the projection "payperiod" it is every package of that pay period: those that go out as always have
     * neither an override nor an event.
     */
    overrides: rows(
      get<PackageOverride>()(`/:caid/deliverypackages/overrides?${account}&asOf=:asOf?&payPeriodId=:payPeriodId?&projection=:projection?`),
      'packageOverrides',
    ),
    /**
     * It takes several calls to send something elsewhere: whoever makes them tells of the change. Some answer with what they have made.
     * Check dates are taken one after the other: when one is refused, those before it stay. 409 refuses the way of delivery.
     */
    createOverrides: optionalRecord(post<object, NewPackageOverride>()(`/:caid/deliverypackages/:packageid/overrides?${account}`, change)),
    deleteOverrides: done(
      del()(`/:caid/deliverypackages/:packageid/overrides/:deliveryoverrideid?${account}&overrideeventids=:overrideeventids`, change),
    ),
    addresses: rows(post<AccountAddress, AddressSearch>()('/:caid/clientaccountaddresses/search')),

    units: record(
      remoteOperation<UnitSummary>()<{ caid: string }>('/do/json/companyOrganizationRemote/getOrganizationSummary', ({ caid }) =>
        Object.assign(new dto.GetOrganizationSummaryRequest(), { caid, companyDateFilter: null, includeWorkerCount: false }),
      ),
    ),
  },
  // Other ids are numbers always, as those of packages and addresses.
  { ...inLanguage, ...asStrings(/^id$|^entityKey$|^(dpsDm|temporaryDeliveryOverride|overrideEvent|payPeriod|clientProduct)Id$|Code$/) },
);
const shift = { differentialAmount: 'pay' } as const;
const job = { shift } as const;
const assignment = { rate: { amount: 'pay' }, shift } as const;
/** How a company is set up. */
export const companyService = guarded(calls, ({ caid }) => rightsOrNone(caid, rightCodes), {
  jobs: { jobs: job, shifts: shift },
  saveJob: job,
  laborDistribution: { laborAssignments: assignment, shifts: shift },
  proposeLaborAssignments: assignment,
  saveLaborAssignments: { laborAssignments: assignment },
});
