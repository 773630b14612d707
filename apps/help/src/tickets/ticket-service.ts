import { addressText } from '@vandrel/company/address';
import { PACKAGES_CHANGED } from '@vandrel/company/client';
import type { DeliveryPackage } from '@vandrel/company/records';
import {
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { serviceBase } from '@vandrel/framework/page';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { UserInfoHelper, userInfo } from '@vandrel/framework/user';
import { compact, orderBy, uniq } from 'es-toolkit';
import type { AddressSuggestion, NewTicket, Ticket, TicketDetails } from '../records/tickets';

const entry = 'tovlik.landingaux.remote.url';
const base = '/landingaux-rem/management/:guid';
const fileAddress = `${base}/company/:caid/tickets/:id/files/:fileId`;

const headersFor = (operation: string) => ({
  accept: 'application/json',
  'x-vndl-bizpn': `TicketManagement:${operation}`,
});

/** Fired after tickets have changed. Lists of tickets load again. */
export const TICKETS_CHANGED = 'vandrel.app.tickets.changed';

/** Some services send the company as a text. */
type Sent<T extends Ticket> = Omit<T, 'associatedClient'> & {
  associatedClient?: Ticket['associatedClient'] | string;
};
function ticketOf<T extends Ticket>(sent: Sent<T>): T {
  const { associatedClient: idOrName } = sent;
  if (typeof idOrName !== 'string') return sent as unknown as T;
  const company = UserInfoHelper.helper
    .getAllClients()
    .find(({ caid, displayId, displayName }) => [caid, displayId, displayName].includes(idOrName));
  const associatedClient = { caid: company?.caid, name: company?.displayName ?? idOrName };
  return { ...sent, associatedClient } as unknown as T;
}

const remote = restService(
  entry,
  {
    tickets: mapAnswer(
      rows(get<Sent<Ticket>>()(`${base}/tickets`, { retryCount: 1 }), 'tickets'),
      (all) => all.map(ticketOf),
    ),
    ticket: mapAnswer(
      record(get<Sent<TicketDetails>>()(`${base}/company/:caid/tickets/:id`, { retryCount: 1 })),
      ticketOf,
    ),
    create: storedRecord(
      post<Ticket, NewTicket>()(`${base}/company/:caid/ticket/create`, {
        headers: {
          ...headersFor('CreateTicket'),
          'content-type': 'application/json',
          'x-requested-with': 'html5',
        },
        changesClient: true,
        tells: TICKETS_CHANGED,
      }),
    ),
    suggestions: rows(
      get<AddressSuggestion>()('/landingaux-rem/addressSuggestions?search=:search', {
        headers: headersFor('GetAddressSuggestion'),
        cache: true,
      }),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
const fileService = restService(entry, {
  contents: get<Blob>()(fileAddress, { responseType: 'blob' }),
});
const clientAddresses = restService(
  'tovlik.hrsclientaddress.remote.url',
  {
    packages: optionalRecord(
      get<{ deliveryPackages?: Partial<DeliveryPackage>[] }>()(
        '/hrsclientaddress-rem/companies/:caid/packages',
        {
          cache: 60_000,
          follows: PACKAGES_CHANGED,
        },
      ),
    ),
  },
  textsInUserLanguage,
);

function keyOf({ id, associatedClient }: Ticket) {
  const caid = associatedClient?.caid;
  if (!caid) throw new DataError('The ticket is about no company.');
  return { guid: userInfo().guid, caid, id };
}

export const ticketService = {
  async tickets(): Promise<Ticket[]> {
    const tickets = await remote.tickets({ guid: userInfo().guid });
    return orderBy(tickets, ['createdDate'], ['desc']);
  },
  /** Returns a ticket with its details. Some services leave out a part of them. */
  details: (ticket: Ticket): Promise<Ticket & Partial<TicketDetails>> =>
    remote.ticket(keyOf(ticket)),

  create(ticket: Omit<NewTicket, 'guid'>): Promise<Ticket | undefined> {
    const { guid } = userInfo();
    return remote.create({ guid, caid: ticket.caid }, { ...ticket, guid });
  },

  saveFile(ticket: Ticket, { id: fileId, name }: { id: string; name: string }): Promise<void> {
    const parameters = { ...keyOf(ticket), fileId };
    return saveFrom(
      name,
      UrlMapper.buildUrl(`${serviceBase(entry)}${fileAddress}`, parameters),
      () => fileService.contents(parameters),
    );
  },

  async addressesLike(search: string): Promise<string[]> {
    const found = await remote.suggestions({ search });
    return found.map(({ addressLine1, city, state, zipCode }) => {
      const stateAndZip = compact([state, zipCode]).join(' ');
      return compact([addressLine1, city, stateAndZip]).join(', ');
    });
  },
  /** Returns the addresses to which the firm already delivers the company's packages. */
  async addressesOf(caid: string): Promise<string[]> {
    const answer = await clientAddresses.packages({ caid });
    const addresses = (answer?.deliveryPackages ?? []).map(
      ({ deliveryAddress }) => deliveryAddress?.postalAddress,
    );
    return uniq(compact(addresses).map(addressText));
  },
};
