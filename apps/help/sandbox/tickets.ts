import { bytesOf } from '@vandrel/core/base64';
import { area, forUser, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { User } from '@vandrel/sandbox/world';
import { sortBy, sumBy } from 'es-toolkit';
import { deliveryMethods, ticketTypes } from '../src/records/codes';
import {
  type AddressSuggestion,
  largestTicketMb,
  type NewTicket,
  type Ticket,
  type TicketList,
} from '../src/records/tickets';
import { fill, ticketAppId } from './answers';
import { TicketBook } from './ticket-book';

declare module '@vandrel/sandbox/world' {
  interface Books {
    tickets: TicketBook;
  }
}

const texts = {
  title: {
    en: 'Say in a few words what this is about.',
    es: 'Diga en pocas palabras de qué se trata.',
  },
  employees: {
    en: 'Choose whose W-2 is to be printed again.',
    es: 'Elija de quién debe imprimirse de nuevo el W-2.',
  },
  year: { en: 'There are no W-2s of {0}.', es: 'No hay formularios W-2 de {0}.' },
  address: { en: 'Say where the W-2s are to be sent.', es: 'Diga adónde deben enviarse los W-2.' },
  answer: {
    en: 'Thank you, {0}. We have got your ticket, and will tell you here how it goes.',
    es: 'Gracias, {0}. Hemos recibido su solicitud y le diremos aquí cómo avanza.',
  },
} as const;

const isKnown = <T>(all: readonly T[], one: unknown) => all.includes(one as T);

/** Returns what is wrong with a new ticket, if the sender can correct it. */
function faultOf(
  { world, company }: SandboxRequest,
  newTicket: NewTicket,
): [keyof typeof texts, ...string[]] | undefined {
  const { type, title, employees = [], year, deliveryMethod, address } = newTicket;
  if (!`${title ?? ''}`.trim()) return ['title'];
  if (type !== 'REPRINT_W2') return undefined;
  const weids = company.everybody.map(({ weid }) => weid);
  if (employees.length === 0 || !employees.every(({ id }) => weids.includes(id)))
    return ['employees'];
  const thisYear = world.now().getFullYear();
  if (!year || year >= thisYear || year < thisYear - 7) return ['year', `${year ?? ''}`];
  return deliveryMethod === 'MAIL' && !address?.trim() ? ['address'] : undefined;
}

function create(asked: SandboxRequest<'tickets'>): Ticket {
  const { book, user, company, language } = asked;
  const newTicket: NewTicket = asked.body;
  const { type, requestId, deliveryMethod } = newTicket;
  if (newTicket.guid !== user.guid || newTicket.caid !== company.caid) return refuse(403);
  if (!isKnown(ticketTypes, type) || (deliveryMethod && !isKnown(deliveryMethods, deliveryMethod)))
    return refuse(400);
  const known = requestId && book.findRequest(requestId);
  if (known) return known;
  const [fault, ...values] = faultOf(asked, newTicket) ?? [];
  if (fault)
    return refuse(422, {
      messages: [
        {
          messageId: `TICKET_${fault}`,
          messageText: fill(texts[fault][language], values),
          status: 'ERROR',
        },
      ],
    });

  const files = (newTicket.files ?? []).map(
    ({ name, content }) => new File([bytesOf(content)], name),
  );
  if (sumBy(files, ({ size }) => size) > largestTicketMb * 2 ** 20) return refuse(413);
  for (const file of files) refuseInfectedFile(file);
  return book.add(newTicket, files, user, fill(texts.answer[language], [user.firstName]));
}

const streets = [
  'Main Street',
  'Market Square',
  'Harbor Road',
  'Canal Street',
  'Finch Street',
  'Station Road',
  'Orchard Avenue',
];
const towns = [
  { city: 'Columbus', state: 'OH', zipCode: '43215' },
  { city: 'Louisville', state: 'KY', zipCode: '40202' },
  { city: 'Tacoma', state: 'WA', zipCode: '98402' },
] as const;

/** In the sandbox, every house number exists in every street. */
function suggest(search: string): AddressSuggestion[] {
  const [, number = '12', rest = ''] = /^\s*(\d+)?\s*(.*?)\s*$/.exec(search.toLowerCase())!;
  const words = rest.split(/[\s,]+/).filter(Boolean);
  const all = towns.flatMap((town) =>
    streets.map((street) => ({ addressLine1: `${number} ${street}`, ...town })),
  );
  const matchesWords = (address: AddressSuggestion) => {
    const text = Object.values(address).join(' ').toLowerCase();
    return words.every((word) => text.includes(word));
  };
  return search.trim() ? all.filter(matchesWords).slice(0, 5) : [];
}

const canAskSupport = ({ kind }: User) =>
  kind !== 'employee' && kind !== 'staff' && kind !== 'newcomer';

export const tickets = area('tickets', {
  // Users can only list tickets under their own guid.
  companyOf: ({ user, parameters: { guid, caid } }) => (guid === user.guid ? caid : refuse(403)),
  canAsk: canAskSupport,
  book: (company, world) => new TicketBook(company, world),
  sandboxOnly: ['files', 'year', 'addressSuggestions'],
  routes: {
    'GET /landingaux-rem/management/:guid/tickets': forUser(
      ({ world, user, companies, parameters }): TicketList => {
        if (parameters['guid'] !== user.guid) return refuse(403);
        const all = companies.flatMap((company) => world.book('tickets', company).tickets);
        return { tickets: sortBy(all, ['createdDate']).reverse() };
      },
    ),
    'GET /landingaux-rem/management/:guid/company/:caid/tickets/:id': ({ book, parameters }) =>
      book.details(parameters['id']) ?? refuse(404),
    'GET /landingaux-rem/management/:guid/company/:caid/tickets/:ticketId/files/:id': async ({
      book,
      parameters,
    }) => {
      const file = book.fileOf(parameters['ticketId'], parameters['id']) ?? refuse(404);
      const contents = new Uint8Array(await file.arrayBuffer());
      return fileAnswer(contents, 'application/octet-stream', 'attachment', file.name);
    },
    'POST /landingaux-rem/management/:guid/company/:caid/ticket/create': create,
    'GET /landingaux-rem/addressSuggestions': forUser(({ parameters }) =>
      suggest(parameters['search'] ?? ''),
    ),
  },
  applications: [
    {
      id: ticketAppId,
      name: 'Support tickets',
      es: 'Solicitudes de soporte',
      launchType: 'COMPONENT',
      isHidden: true,
      modes: ['admin'],
      multiSelect: 'CLIENT_SEARCH',
      icon: 'help',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor'],
    },
  ],
});
