import { type Answer, answers } from '@vandrel/framework/answers';
import { members } from '@vandrel/framework/contracts';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { htmlregistry, serviceBase } from '@vandrel/framework/page';
import { del, get, post, put, remote, restService, type ServiceOptions } from '@vandrel/framework/rest-service';
import { UserInfoHelper } from '@vandrel/framework/user';
import { dto } from '../contracts/contracts';
import type {
  AccountAddress,
  AddressSearch,
  ChangedPackage,
  CompanyJob,
  CompanyJobs,
  DeliveryPackage,
  JobFile,
  JobOutcome,
  JobScan,
  LaborAssignment,
  LaborDistribution,
  LaborProposal,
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
export const accountOf = ({ caid, displayId }: ClientSelectionItem) => ({
  caid,
  cltAcctNbr: displayId,
  guid: UserInfoHelper.helper.getUserInfo().guid,
});
export type Account = ReturnType<typeof accountOf>;
const account = 'cltacctnbrs=CA::cltAcctNbr&userguid=QELSSO::guid';

/** Whoever shows a company's jobs, its labor distribution or what is sent to it follows these. */
export const JOBS = 'vandrel.app.company.jobs.changed';
export const LABOR = 'vandrel.app.company.labor.changed';
export const PACKAGES = 'vandrel.app.company.packages.changed';

const change = { changesClient: true };
const changesJobs = { ...change, tells: JOBS };

/** Some only say that they have worked. Without `decode` a date is no `CalendarDate`. */
const read: ServiceOptions['read'] = (response) => (response.data === '' ? {} : members(answers.read!(response)));

/** How a company is set up. */
export const companyService = restService(
  companyBase,
  {
    jobs: get<CompanyJobs>()('/:caid/jobs'),
    saveJob: post<{ job?: CompanyJob }, { job: CompanyJob }>()('/:caid/jobs', changesJobs),
    saveJobs: post<{ jobs: JobOutcome[] }, { jobs: readonly CompanyJob[] }>()('/:caid/jobs/several', changesJobs),
    scanImport: post<JobScan, JobFile>()('/:caid/jobs/scan'),

    laborDistribution: get<LaborDistribution>()('/:caid/laborassignments'),
    proposeLaborAssignments: post<{ laborAssignments: LaborAssignment[] }, LaborProposal>()('/:caid/laborassignments/generate'),
    saveLaborAssignments: post<SavedLaborAssignments, { laborAssignments: readonly LaborAssignment[] }>()('/:caid/laborassignments', {
      ...change,
      tells: LABOR,
    }),

    packages: get<Answer<{ deliveryPackages?: DeliveryPackage[] }[]>>()(`/:caid/deliverypackages?${account}`),
    changePackage: put<ChangedPackage, PackageChange>()(`/:caid/deliverypackages/:packageid?${account}`, { ...change, tells: PACKAGES }),
    /** One answer for each package, in their order. */
    contents: get<PackageContents[]>()(`/:caid/deliverypackages/contents?${account}&packageids=:packageids`),
    overrides: get<Answer<{ packageOverrides?: PackageOverride[] }[]>>()(`/:caid/deliverypackages/overrides?${account}&asOf=:asOf`),
    /** It takes several calls to send something elsewhere: whoever makes them tells of the change. */
    createOverrides: post<Answer<{ packageOverrides?: PackageOverride[] }[]>, NewPackageOverride>()(
      `/:caid/deliverypackages/:packageid/overrides?${account}`,
      change,
    ),
    deleteOverrides: del()(
      `/:caid/deliverypackages/:packageid/overrides/:deliveryoverrideid?${account}&overrideeventids=:overrideeventids`,
      change,
    ),
    addresses: post<Answer<AccountAddress[]>, AddressSearch>()('/:caid/clientaccountaddresses/search'),

    units: remote<UnitSummary>()<{ caid: string }>('/do/json/companyOrganizationRemote/getOrganizationSummary', ({ caid }) =>
      Object.assign(new dto.GetOrganizationSummaryRequest(null, false), { caid }),
    ),
  },
  { ...answers, read },
);
