import { area, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { outsidePage } from '@vandrel/sandbox/outside-page';
import type { User } from '@vandrel/sandbox/world';
import { escape as escaped } from 'es-toolkit';
import { engagementCodes as codes, type IntegrationStatus } from '../src/records/tiles';

interface Engagement {
  hasAgreed: boolean;
  isIntegrated: boolean;
}
declare module '@vandrel/sandbox/world' {
  interface Books {
    engagement: Engagement;
  }
}

const site = '/sandbox/outside/engage';

/** The companies that may use the engagement product, and how far their setup is. */
const companies: Readonly<Record<string, { isIntegrated?: true; areEmployeesEnabled?: true }>> = {
  A10071: {},
  A10088: { isIntegrated: true },
  A10120: { isIntegrated: true, areEmployeesEnabled: true },
  A10150: { isIntegrated: true, areEmployeesEnabled: true },
};

const canSetUp = ({ kind, username }: User) => kind === 'admin' && username !== 'cbennett';

/** The company has to accept the data terms before its data is sent to the product. */
function registration({ company, book, request }: SandboxRequest<'engagement'>): Response {
  if (request.method === 'POST') {
    if (!book.hasAgreed) return refuse(409);
    book.isIntegrated = true;
  }
  const content = `<p>${escaped(company.name)}</p>${registrationStep(book)}`;
  return outsidePage('Register for Engage', content);
}

function registrationStep({ hasAgreed, isIntegrated }: Engagement): string {
  if (isIntegrated) return '<p>Your company is registered.</p>';
  if (!hasAgreed) return '<p>Agree to the data terms first.</p>';
  return '<form method="post"><button>Register</button></form>';
}

/** The engagement product, an outside service that surveys employees about their work. */
export const engagement = area('engagement', {
  sandboxOnly: ['integration-status'],
  companyOf: ({ world, parameters, body }) =>
    body?.caid ??
    world.company(parameters['displayId'] ?? parameters['display-id'] ?? '', 'displayId')?.caid,
  canAsk: (_, { caid }) => Object.hasOwn(companies, caid),
  book: ({ caid }): Engagement => {
    const isIntegrated = companies[caid]?.isIntegrated ?? false;
    return { hasAgreed: isIntegrated, isIntegrated };
  },
  routes: {
    'GET /engage-rem/integration-status': ({ book }): IntegrationStatus => ({
      isIntegrated: book.isIntegrated,
    }),
    'POST /engage-rem/data-terms/:answer': ({ user, book, parameters: { answer = '' } }) => {
      if (!canSetUp(user)) return refuse(403);
      if (!['agree', 'disagree'].includes(answer)) return refuse(404);
      book.hasAgreed = answer === 'agree';
    },
    [`GET ${site}`]: ({ company }) =>
      outsidePage('Engage', `<p>What people think of their work at ${escaped(company.name)}.</p>`),
    [`GET ${site}/register`]: registration,
    [`POST ${site}/register`]: (asked) =>
      canSetUp(asked.user) ? registration(asked) : refuse(403),
  },
  roles: (user, { caid }) =>
    canSetUp(user) && Object.hasOwn(companies, caid) ? [codes.setupRole] : [],
  configurations: ({ caid }) => [
    ...(Object.hasOwn(companies, caid) ? [codes.eligible] : []),
    ...(companies[caid]?.areEmployeesEnabled ? [codes.employeesEnabled] : []),
  ],
  registry: {
    urlPrefix: {
      nonCdn: {
        'quon.engage.registration.remote.url': `${site}/register`,
        'quon.engage.launch.remote.url': site,
      },
    },
  },
});
