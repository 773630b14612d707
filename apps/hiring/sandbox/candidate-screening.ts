import { onlyIf, type Routes, refuse } from '@vandrel/sandbox/area';
import { outsidePage, paragraphs } from '@vandrel/sandbox/outside-page';
import { sentBefore } from '@vandrel/sandbox/sent-before';
import { escape as escaped } from 'es-toolkit';
import type { ClientIntegrations, Screening, ScreeningOrder } from '../src/candidates/records';
import { refuseWith } from './candidate-messages';
import { type AskedHere, about, hiring, hiringInFull } from './candidate-rights';
import type { KeptOrder } from './candidates-book';
import type { KeptApplication } from './postings-book';

const vendor = 'Plainview Screening';
/** Until somebody has answered the vendor, in milliseconds. */
const answerTakes = 20_000;
/** Until the vendor knows all. */
const allTakes = 60_000;
const searches = ['Identity', 'Criminal records', 'Former employers'];

/** In the vendor’s own words, which are English. */
function orderRecord({ book }: AskedHere, { id, at }: KeptOrder): ScreeningOrder {
  const passed = book.now() - at;
  const requestedOn = new Date(at).toISOString();
  if (passed < answerTakes) return { orderId: id, status: 'Waiting for candidate', requestedOn };
  const isComplete = passed >= allTakes;
  return {
    orderId: id,
    status: isComplete ? 'Complete' : 'In progress',
    requestedOn,
    hasReport: isComplete,
    searches: searches.map((name, place) => ({ name, status: isComplete || place === 0 ? 'Clear' : 'Pending' })),
  };
}
const isOver = ({ book }: AskedHere, { at }: KeptOrder) => book.now() - at >= allTakes;

const screening = (asked: AskedHere, application: KeptApplication): Screening => ({
  orders: asked.book.orders.filter((order) => order.application === application).map((order) => orderRecord(asked, order)),
});

function order(asked: AskedHere, application: KeptApplication): Screening {
  const { book, body } = asked;
  const requestId: string | undefined = body?.requestId;
  if (sentBefore(asked, requestId, book.orders, (one) => one.requestId)) return screening(asked, application);
  if (!book.isScreening) return refuseWith('HIRE414', asked, 409);
  book.orders.unshift({ id: book.postings.newId('B'), application, at: book.now(), requestId });
  return screening(asked, application);
}

const site = '/sandbox/outside/screening/:caid';
/** Signs the user in there: whoever has the address needs no password. */
function link({ book, company }: AskedHere, page: string): { url: string } {
  const ticket = crypto.randomUUID();
  book.tickets.add(ticket);
  return { url: `${site.replace(':caid', company.caid)}/${page}?ticket=${ticket}` };
}
const withTicket = onlyIf(({ book, parameters }: AskedHere) => book.tickets.has(parameters['ticket'] ?? ''));

function reportLink(asked: AskedHere): { url: string } {
  const found = asked.book.orders.find(({ id }) => id === asked.parameters['orderId']) ?? refuse(404);
  return isOver(asked, found) ? link(asked, `reports/${found.id}`) : refuseWith('HIRE415', asked, 409);
}

const report = ({ book, parameters }: AskedHere) => {
  const found = book.orders.find(({ id }) => id === parameters['orderId']) ?? refuse(404);
  const { firstName, lastName } = found.application.applicant;
  return outsidePage(`Report on ${firstName} ${lastName}`, paragraphs(searches.map((name) => `${name}: clear`).join('\n')));
};
const account = ({ book, company, user }: AskedHere) =>
  outsidePage(
    vendor,
    `${paragraphs(`${user.firstName} ${user.lastName}, ${company.name}`)}${
      book.isScreening
        ? `<p>${book.orders.length} screenings</p>`
        : `<form method="post"><button>Open an account for ${escaped(company.name)}</button></form>`
    }`,
  );

export const candidateScreening: Routes<'candidates'> = {
  'GET /canman-rem/account/:caid/jobPosting/:jobPostId/applicant/:applicantId/bgScreen': about(screening, 'tools'),
  'POST /canman-rem/account/:caid/jobPosting/:jobPostId/application/:applicationId/bgScreen': about(order, 'tools'),
  'GET /canman-rem/account/:caid/bgScreen/reportLink/:orderId': hiringInFull(reportLink),
  'GET /canman-rem/account/:caid/bgScreen/sso': hiringInFull((asked) => link(asked, 'account')),
  'GET /canman-rem/account/:caid/clientIntegrations': hiring(
    ({ book }): ClientIntegrations => ({ backgroundScreening: { isConnected: book.isScreening, vendorName: vendor } }),
  ),
  [`GET ${site}/account`]: withTicket(account),
  [`POST ${site}/account`]: withTicket((asked) => {
    asked.book.isScreening = true;
    return account(asked);
  }),
  [`GET ${site}/reports/:orderId`]: withTicket(report),
};
