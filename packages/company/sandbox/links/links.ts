import { area, forUser, type Routes, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import type { World } from '@vandrel/sandbox/world';
import type { CompanyLink, SentPasscode } from '../../src/links/links';
import { type KeptLink, LinkBook, passcodeLimits } from './book';
import { refuseWith } from './texts';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** There is only one book for all companies. */
    links: LinkBook;
  }
}
const linksOf = (world: World): LinkBook =>
  world.sharedBook('links to companies', () => new LinkBook(world));

const masked = {
  phone: (number: string) => `(•••) •••-${number.slice(-4)}`,
  email: (address: string) => address.replace(/^(.)[^@]*/, '$1•••'),
};

function linkRecord({
  id,
  user,
  company,
  hireDate,
  contacts: { phone, email },
  verification,
  otherUserId,
  workerId,
}: KeptLink): CompanyLink {
  return {
    id,
    userId: user.guid,
    workerId,
    caid: company.caid,
    verification,
    hireDate,
    userName: `${user.firstName} ${user.lastName}`,
    clientName: company.name,
    clientNumber: company.displayId,
    ...(phone && { phone: masked.phone(phone) }),
    ...(email && { email: masked.email(email) }),
    ...(otherUserId && { explicitlyLinkedToOther: true, otherLinkedUserId: otherUserId }),
  };
}

const withOwnLink = (
  handle: (asked: SandboxUserRequest, link: KeptLink, links: LinkBook) => unknown,
) =>
  forUser((asked) => {
    const links = linksOf(asked.world);
    const link = links.find(asked.user, asked.parameters['id']) ?? refuse(404);
    return handle(asked, link, links);
  });

const base = '/company-links-rem';

const routes: Routes<'links'> = {
  [`GET ${base}/links`]: forUser(({ world, user }) => ({
    content: linksOf(world).linksOf(user).map(linkRecord),
  })),
  [`POST ${base}/links/:id/passcode`]: withOwnLink((asked, link, links) => {
    const by = asked.body?.by;
    if (by !== 'email' && by !== 'sms') return refuse(400, { reason: '“by” is email or sms.' });
    const passcode = links.send(link, by);
    if (typeof passcode === 'string') return refuseWith(passcode, asked);
    const { length, minutes, attempts } = passcodeLimits;
    const { phone = '', email = '' } = link.contacts;
    const sentTo = by === 'sms' ? masked.phone(phone) : masked.email(email);
    const expiresAt = new Date(passcode.sentAt + minutes * 60_000).toISOString();
    return { content: { sentTo, length, expiresAt, attempts } satisfies SentPasscode };
  }),
  [`POST ${base}/links/:id/verification`]: withOwnLink((asked, link, links) => {
    const fault = links.verify(link, `${asked.body?.passcode ?? ''}`);
    return fault ? refuseWith(fault, asked) : { content: linkRecord(link) };
  }),
  [`POST ${base}/links/:id/decline`]: withOwnLink((_asked, link, links) => {
    links.withdraw(link, 'DECLINED');
    return { content: linkRecord(link) };
  }),
  [`DELETE ${base}/links/:id`]: withOwnLink((_asked, link, links) => links.remove(link)),

  [`GET ${base}/company/:caid/links`]: ({ book, company }) => ({
    content: book.linksIn(company).map(linkRecord),
  }),
  [`POST ${base}/company/:caid/links/:id/unverification`]: ({ book, company, parameters }) => {
    const link = book.linksIn(company).find(({ id }) => id === parameters['id']) ?? refuse(404);
    book.withdraw(link);
    return { content: linkRecord(link) };
  },
};

const application = {
  name: 'Company verification',
  es: 'Verificación de la empresa',
  isHidden: true,
} as const;

/**
 * The sample service with which users confirm which companies' records are their own. The firm's
 * staff can undo that.
 */
export const links = area('links', {
  canAsk: ({ kind, username }) => kind === 'staff' && username !== 'limited',
  book: (_, world) => linksOf(world),
  sometimesMissing: ['hireDate', 'clientNumber'],
  routes,
  // The switch is on for all users.
  switches: ['QUON_PERSONAL_ACCESS_OVERRIDE_TOGGLE'],
  applications: [
    {
      ...application,
      id: 'CompanyVerificationAdmApp',
      modes: ['admin'],
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor'],
    },
    {
      ...application,
      id: 'CompanyVerificationEmpApp',
      modes: ['employee'],
      for: ['employee', 'supervisor', 'bookkeeper', 'admin'],
    },
    // It is in the navigation, because the staff's user menu doesn't contain it.
    {
      ...application,
      id: 'CompanyVerificationSupApp',
      modes: ['applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      isHidden: false,
      displaySequence: 119,
      systemAppCode: 'CPV',
      icon: 'company',
      for: ['staff'],
      concerns: ({ username }) => username !== 'limited',
    },
  ],
});
