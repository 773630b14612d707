import { area, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { issueStatuses, partnerApplications } from '../src/data/partner-codes';
import type { ConnectIssue, ReportingClient } from '../src/data/partners';
import type { Answer } from '../src/data/records';
import { administratorsOf } from './notes-people';

/** The products that a company must have to use these partners. */
export const partnerProducts = { compliance: 'COMPLIANCE', connect: 'CONNECT' } as const;

/** Returns the issues of a company. They are the same for every company with the product. */
export function issuesOf({ world, company }: SandboxRequest): ConnectIssue[] {
  const { open, inProgress, resolved } = issueStatuses;
  const [first, second = first] = administratorsOf(world, company).map(({ guid }) => guid);
  return [
    {
      id: 'I1',
      title: 'Overtime on a public holiday',
      status: inProgress,
      issueOwnerUEId: first,
      hasAssignees: true,
    },
    {
      id: 'I2',
      title: 'Shifts swapped & not paid',
      status: open,
      issueOwnerUEId: second,
      hasAssignees: true,
    },
    { id: 'I3', title: 'Card for the health plan', status: resolved, hasAssignees: true },
    { id: 'I4', title: 'Who approves trainings?', status: open, hasAssignees: false },
    // An issue with only its required fields.
    { id: 'I5', title: 'Keys to the new shop' },
  ];
}

const ifCompanyHas =
  (product: string, work: (asked: SandboxRequest) => unknown) =>
  (asked: SandboxRequest): unknown =>
    asked.company.products.includes(product) ? work(asked) : refuse(403);

/** The client as the reporting service sends it. The smallest companies have no locations. */
function reportingClient({ caid, displayId, name, headcount, units }: Company): ReportingClient {
  const places = units
    .filter(({ level }) => level === 2)
    .map(({ id, name: place }) => ({ id: `${id}`, name: place }));
  return {
    caid,
    clientId: displayId,
    clientName: name,
    ...(headcount > 3 && { locations: places }),
  };
}

const administrators: readonly User['kind'][] = ['admin', 'supervisor', 'bookkeeper', 'advisor'];
/** Only the HR Center opens these applications. */
const hidden = { isHidden: true, modes: ['admin'], for: administrators } as const;

export const partners = area('partners', {
  canAsk: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  routes: {
    'GET /rest-connect/companies/:caid/issues': ifCompanyHas(
      partnerProducts.connect,
      (asked): Answer<ConnectIssue[]> => ({ content: issuesOf(asked) }),
    ),
    'GET /rest-compliance/companies/:caid/eeo1/clients': ifCompanyHas(
      partnerProducts.compliance,
      ({ companies }): Answer<ReportingClient[]> => ({ content: companies.map(reportingClient) }),
    ),
  },
  applications: [
    {
      ...hidden,
      id: partnerApplications.compliance,
      name: 'Compliance',
      es: 'Cumplimiento',
      filters: { products: [partnerProducts.compliance] },
    },
    {
      ...hidden,
      id: partnerApplications.connect,
      name: 'Issues',
      es: 'Asuntos',
      filters: { products: [partnerProducts.connect] },
    },
    {
      ...hidden,
      id: partnerApplications.connectInternal,
      name: 'Issues',
      es: 'Asuntos',
      filters: { products: [partnerProducts.connect] },
      modes: ['applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      for: ['staff'],
    },
    {
      ...hidden,
      id: partnerApplications.formI9,
      name: 'Form I-9',
      es: 'Formulario I-9',
      filters: { products: ['HR'] },
    },
  ],
});
