import { onlyIf, type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { outsidePage, paragraphMarkup } from '@vandrel/sandbox/outside-page';
import { escape as escaped } from 'es-toolkit';
import type { ClientIntegrations, Screening, ScreeningOrder } from '../src/candidates/records';
import { refuseWith } from './candidate-messages';
import {
  type AreaRequest,
  aboutApplication,
  forFullHiringUsers,
  forHiringUsers,
} from './candidate-rights';
import type { KeptScreeningOrder } from './candidates-book';
import type { KeptApplication } from './postings-book';

const vendor = 'Plainview Screening';
/** How long it takes until the candidate has answered the vendor, in milliseconds. */
const timeToAnswer = 20_000;
/** How long it takes until the screening is complete, in milliseconds. */
const timeToComplete = 60_000;
const searches = ['Identity', 'Criminal records', 'Former employers'];

/** The status is the vendor's own text, which is always English. */
function orderRecord({ book }: AreaRequest, { id, orderedAt }: KeptScreeningOrder): ScreeningOrder {
  const timeSinceOrder = book.now() - orderedAt;
  const requestedOn = new Date(orderedAt).toISOString();
  if (timeSinceOrder < timeToAnswer)
    return { orderId: id, status: 'Waiting for candidate', requestedOn };
  const isComplete = timeSinceOrder >= timeToComplete;
  return {
    orderId: id,
    status: isComplete ? 'Complete' : 'In progress',
    requestedOn,
    hasReport: isComplete,
    searches: searches.map((name, index) => ({
      name,
      status: isComplete || index === 0 ? 'Clear' : 'Pending',
    })),
  };
}
const isComplete = ({ book }: AreaRequest, { orderedAt }: KeptScreeningOrder) =>
  book.now() - orderedAt >= timeToComplete;

const screening = (asked: AreaRequest, application: KeptApplication): Screening => ({
  orders: asked.book.screeningOrders
    .filter((order) => order.application === application)
    .map((order) => orderRecord(asked, order)),
});

function order(asked: AreaRequest, application: KeptApplication): Screening {
  const { book, body } = asked;
  const requestId: string | undefined = body?.requestId;
  if (findByRequestId(asked, requestId, book.screeningOrders, (one) => one.requestId))
    return screening(asked, application);
  if (!book.hasScreeningAccount) return refuseWith('HIRE414', asked, 409);
  book.screeningOrders.unshift({
    id: book.postings.newId('B'),
    application,
    orderedAt: book.now(),
    requestId,
  });
  return screening(asked, application);
}

const site = '/sandbox/outside/screening/:caid';
/** Returns a link that signs the user in, so anyone who has it needs no password. */
function link({ book, company }: AreaRequest, page: string): { url: string } {
  const ticket = crypto.randomUUID();
  book.tickets.add(ticket);
  return { url: `${site.replace(':caid', company.caid)}/${page}?ticket=${ticket}` };
}
const withTicket = onlyIf(({ book, parameters }: AreaRequest) =>
  book.tickets.has(parameters['ticket'] ?? ''),
);

function reportLink(asked: AreaRequest): { url: string } {
  const found =
    asked.book.screeningOrders.find(({ id }) => id === asked.parameters['orderId']) ?? refuse(404);
  return isComplete(asked, found)
    ? link(asked, `reports/${found.id}`)
    : refuseWith('HIRE415', asked, 409);
}

const report = ({ book, parameters }: AreaRequest) => {
  const found = book.screeningOrders.find(({ id }) => id === parameters['orderId']) ?? refuse(404);
  const { firstName, lastName } = found.application.applicant;
  return outsidePage(
    `Report on ${firstName} ${lastName}`,
    paragraphMarkup(searches.map((name) => `${name}: clear`).join('\n')),
  );
};
const account = ({ book, company, user }: AreaRequest) =>
  outsidePage(
    vendor,
    `${paragraphMarkup(`${user.firstName} ${user.lastName}, ${company.name}`)}${
      book.hasScreeningAccount
        ? `<p>${book.screeningOrders.length} screenings</p>`
        : `<form method="post"><button>Open an account for ${escaped(company.name)}</button></form>`
    }`,
  );

export const screeningRoutes: Routes<'candidates'> = {
  'GET /canman-rem/account/:caid/jobPosting/:jobPostId/applicant/:applicantId/bgScreen':
    aboutApplication(screening, 'tools'),
  'POST /canman-rem/account/:caid/jobPosting/:jobPostId/application/:applicationId/bgScreen':
    aboutApplication(order, 'tools'),
  'GET /canman-rem/account/:caid/bgScreen/reportLink/:orderId': forFullHiringUsers(reportLink),
  'GET /canman-rem/account/:caid/bgScreen/sso': forFullHiringUsers((asked) =>
    link(asked, 'account'),
  ),
  'GET /canman-rem/account/:caid/clientIntegrations': forHiringUsers(
    ({ book }): ClientIntegrations => ({
      backgroundScreening: { isConnected: book.hasScreeningAccount, vendorName: vendor },
    }),
  ),
  [`GET ${site}/account`]: withTicket(account),
  [`POST ${site}/account`]: withTicket((asked) => {
    asked.book.hasScreeningAccount = true;
    return account(asked);
  }),
  [`GET ${site}/reports/:orderId`]: withTicket(report),
};
