import { area, markSandboxOnly, refuse } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import type { IntegratedApplication, StatesNotCovered } from '../src/records/applications';
import { intAppsSecurityGuid, partnerSiteIds, partnerSwitches } from '../src/records/codes';
import { type AreaRequest, type PartnerApplication, PartnerBook, rightsOf } from './catalogue';
import { partnerPageRoutes, partnerSitePath } from './partner-pages';
import { benefitPlanRoutes, plansApplication } from './plans';

const recordFor =
  ({ request }: AreaRequest) =>
  ({
    hasPicture,
    query = '',
    address,
    ...application
  }: PartnerApplication): IntegratedApplication => {
    const page = `${partnerSitePath}/${application.id}`;
    const record: IntegratedApplication = {
      ...application,
      ...(hasPicture && { photoId: `${page}/picture` }),
      marketplaceUrl: address ?? new URL(page + query, request.url).href,
    };
    return markSandboxOnly(record, 'isForTime');
  };

/**
 * States where the company's employees sometimes work, written inconsistently as in the real data.
 */
const otherStates = ['NEW YORK', 'Missouri', 'new york', 'New Jersey', 'OREGON'];
const worksInOtherStates = ({ states, products }: Company) =>
  states.length > 1 || products.includes('JOB_COSTING');

export const integratedApplications = area('integrated applications', {
  companyOf: ({ world, parameters: { caid, clientId = '', 'display-id': displayId = '' } }) =>
    caid ?? (world.company(displayId, 'displayId') ?? world.company(clientId, 'clientId'))?.caid,
  canAsk: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  book: (company) => new PartnerBook(company),
  routes: {
    'GET /connectedapps-rem/companies/:caid/applications': (asked) =>
      asked.book.linked.map(recordFor(asked)),
    'GET /connectedapps-rem/companies/:caid/promotable-applications': (asked) =>
      asked.book.promotable.map(recordFor(asked)),
    // This address belongs to the time service, which needs its own token.
    'GET /time-rem/sendEmployeeDetails/getStatesNotCovered/:clientId': ({
      company,
      request,
    }): StatesNotCovered => {
      if (!request.headers.get('proprietarytoken')) return refuse(401);
      const states = worksInOtherStates(company) ? otherStates : [];
      return { content: states.map((state) => ({ state })) };
    },
    ...benefitPlanRoutes,
    ...partnerPageRoutes,
  },
  rights: (user) => ({ [intAppsSecurityGuid]: rightsOf(user) }),
  switches: [partnerSwitches.purchaserPermissionsMessage],
  registry: {
    paths: {
      [partnerSiteIds.marketplace]: partnerSitePath,
      [partnerSiteIds.onlineSupport]: `${partnerSitePath}/online-support`,
    },
  },
  applications: [
    {
      id: 'IntegratedApplicationsAppV2',
      name: 'Connected apps',
      es: 'Aplicaciones conectadas',
      launchType: 'COMPONENT',
      modes: ['admin', 'applications', 'support'],
      systemAppCode: 'APS',
      displaySequence: 140,
      multiSelect: 'CLIENT_SEARCH',
      icon: 'partners',
      for: ['admin', 'bookkeeper', 'advisor', 'staff'],
    },
    plansApplication,
  ],
});
