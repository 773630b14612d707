import { formI9 } from '@vandrel/people/codes';
import { area, forAnybody, onlyIf, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { User } from '@vandrel/sandbox/world';
import { needsSignatureStatus } from '../src/data/codes';
import type {
  Answer,
  ConnectSettings,
  ConnectUser,
  IssueStats,
  LearningLink,
  TaxCreditAccount,
} from '../src/data/records';
import { issuesOf, partnerProducts } from './partners';
import { statusOf } from './people-events';

/** True for the one company that has an account with every partner. */
const isPartnered = ({ company }: SandboxRequest) => company.caid === 'A10071';
const reached = onlyIf(({ company }: SandboxRequest) => company.caid !== 'A10130', 503);

const connected = (read: (asked: SandboxRequest) => unknown) =>
  reached((asked) =>
    asked.company.products.includes(partnerProducts.connect) ? read(asked) : refuse(403),
  );

const application = {
  name: 'HR Center',
  es: 'Centro de RR. HH.',
  displaySequence: 60,
  filters: { products: ['HR'] },
  icon: 'employee-resources',
  systemAppCode: 'HRO',
} as const;
const administrators: readonly User['kind'][] = ['admin', 'supervisor', 'bookkeeper', 'advisor'];

/** The sample pages of partners, by their keys in the registry. */
const sites = {
  handbook: ['Employee handbook', 'Companies write their handbook here.'],
  taxCredits: ['Tax credits for new hires', 'Companies sign up for tax credits here.'],
  formI9: ['Form I-9', 'Companies check here who may work in the country.'],
  classic: ['Classic HR pages', 'The older HR pages are here.'],
} as const;
const site = '/sandbox/outside/hr';

export const hrCenter = area('hr center', {
  companyOf: ({ parameters }) => parameters['caid'] ?? parameters['qelssocaid'],
  canAsk: ({ kind }, { products }) => kind !== 'employee' && products.includes('HR'),
  routes: {
    'GET /wotcscreen-rem/account/:caid/setupAccount/status': reached(
      (asked): Answer<TaxCreditAccount> => ({
        content: {
          accountStatus: isPartnered(asked) ? needsSignatureStatus : 'not_offered',
          clientAccountId: `TC${asked.company.clientId}`,
          qelAccountId: asked.company.displayId,
        },
      }),
    ),
    'GET /rest-connect/companies/:caid/settings': connected(
      (): Answer<ConnectSettings> => ({
        content: {
          clientAssignees: { assignees: [{ displayName: 'Cole Bennett' }] },
          clientIssueTypes: {
            issueTypes: [
              { name: 'Pay', isSelected: true },
              { name: 'Schedule', isSelected: true },
              { name: 'Benefits', isSelected: false },
            ],
          },
        },
      }),
    ),
    'GET /rest-connect/companies/:caid/issues/stats': connected(
      (asked): Answer<IssueStats> => ({ content: { total: issuesOf(asked).length } }),
    ),
    'GET /rest-connect/companies/:caid/currentUserDetails': connected(
      ({ world, company, user }): Answer<ConnectUser> => {
        const worker = world.book('people', company).find(user.weid);
        return { content: { usersWorkers: worker ? [{ statusType: statusOf(worker) }] : [] } };
      },
    ),
    [`GET ${site}/:name`]: forAnybody(({ parameters: { name = '' } }) => {
      const [title, text] = (Object.hasOwn(sites, name) && sites[name as keyof typeof sites]) || [];
      return title ? outsidePage(title, `<p>${text}</p>`) : refuse(404);
    }),
    // This request goes to the company service, which has a different base address.
    'GET /company-rem/company_remote/do/lms/association/:qelssocaid': reached(
      (asked): LearningLink =>
        isPartnered(asked) ? { url: '/sandbox/outside/learning' } : refuse(404),
    ),
  },
  rights: ({ kind }, { caid }) => {
    const may = caid === 'A10071' && kind === 'admin';
    return { [formI9.right]: { visible: may, enabled: may, enableFull: may } };
  },
  configurations: ({ caid }) => (caid === 'A10071' ? [formI9.configuration] : []),
  switches: ['HRC_HEADCOUNT_TOGGLE', 'HRC_TURNOVER_TOGGLE', 'HRC_DEMOGRAPHICS_TOGGLE'],
  registry: {
    paths: Object.fromEntries(
      Object.keys(sites).map((name) => [`vandrel.hr.${name}`, `${site}/${name}`]),
    ),
  },
  applications: [
    { ...application, id: 'HRO_ADM', modes: ['admin'], for: administrators },
    {
      ...application,
      id: 'HRO_ADMINT',
      modes: ['applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['staff'],
    },
    // The same application, opened directly at one of its views.
    {
      ...application,
      id: 'HRO_PERF',
      modes: ['admin', 'applications', 'support'],
      isHidden: true,
      for: [...administrators, 'staff'],
    },
    {
      ...application,
      id: 'HRO_EMP',
      modes: ['employee'],
      for: ['employee', 'admin', 'supervisor', 'bookkeeper'],
    },
  ],
});
