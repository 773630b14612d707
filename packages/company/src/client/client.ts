import { decode } from '@vandrel/framework/contracts';
import type { OperationResponse } from '@vandrel/framework/data-operations';
import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { htmlregistry, serviceBase } from '@vandrel/framework/page';
import { del, get, post, put, remote, restService } from '@vandrel/framework/rest-service';
import { UserInfoHelper } from '@vandrel/framework/user';
import { isNotNil, isPlainObject, mapValues } from 'es-toolkit';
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
function companyBase(): string {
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

const change = { changesClient: true };
type Content<T> = { content: T[] };

/** Without the empty rows that lists may have. */
const filled = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.filter(isNotNil).map(filled);
  return isPlainObject(value) ? mapValues(value, filled) : value;
};

function read({ data }: OperationResponse): any {
  // A page to sign in, say: nothing has been saved then.
  if (typeof data === 'string' && data !== '') throw new DataError('The service has answered with a text.');
  // Without `decode` a date is no `CalendarDate`.
  return decode(filled(data));
}

/** How a company is set up. */
export const companyService = restService(
  companyBase,
  {
    jobs: get<CompanyJobs>()('/:caid/jobs'),
    saveJob: post<{ job: CompanyJob }, { job: CompanyJob }>()('/:caid/jobs', change),
    saveJobs: post<{ jobs: JobOutcome[] }, { jobs: readonly CompanyJob[] }>()('/:caid/jobs/several', change),
    scanImport: post<JobScan, JobFile>()('/:caid/jobs/scan'),

    laborDistribution: get<LaborDistribution>()('/:caid/laborassignments'),
    proposeLaborAssignments: post<{ laborAssignments: LaborAssignment[] }, LaborProposal>()('/:caid/laborassignments/generate'),
    saveLaborAssignments: post<SavedLaborAssignments, { laborAssignments: readonly LaborAssignment[] }>()(
      '/:caid/laborassignments',
      change,
    ),

    packages: get<Content<{ deliveryPackages: DeliveryPackage[] }>>()(`/:caid/deliverypackages?${account}`),
    changePackage: put<ChangedPackage, PackageChange>()(`/:caid/deliverypackages/:packageid?${account}`, change),
    /** One answer for each package, in their order. */
    contents: get<PackageContents[]>()(`/:caid/deliverypackages/contents?${account}&packageids=:packageids`),
    overrides: get<Content<{ packageOverrides: PackageOverride[] }>>()(`/:caid/deliverypackages/overrides?${account}&asOf=:asOf`),
    createOverrides: post<Content<{ packageOverrides: PackageOverride[] }>, NewPackageOverride>()(
      `/:caid/deliverypackages/:packageid/overrides?${account}`,
      change,
    ),
    deleteOverrides: del<unknown>()(
      `/:caid/deliverypackages/:packageid/overrides/:deliveryoverrideid?${account}&overrideeventids=:overrideeventids`,
      change,
    ),
    addresses: post<Content<AccountAddress>, AddressSearch>()('/:caid/clientaccountaddresses/search'),

    units: remote<UnitSummary>()<{ caid: string }>('/do/json/companyOrganizationRemote/getOrganizationSummary', ({ caid }) =>
      Object.assign(new dto.GetOrganizationSummaryRequest(null, false), { caid }),
    ),
  },
  { read },
);
