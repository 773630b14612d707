import { addDays, type Day } from '@vandrel/core/day';
import { area, markSandboxOnly, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { reshapeByDefault, reshapeInTurn } from '@vandrel/sandbox/other-forms';
import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import { cloneDeepWith, omit, sortBy } from 'es-toolkit';
import { eventKinds, ownEventKinds, workerStatuses } from '../src/data/codes';
import type {
  Answer,
  CalendarEvent,
  CustomEvent,
  CustomEventInput,
  EventError,
  EventsAnswer,
  Invitee,
  OwnWorker,
} from '../src/data/records';
import { EventBook, type KeptEvent } from './event-book';
import { eventDateOf, type OnDay, peopleEvents, statusOf } from './people-events';

declare module '@vandrel/sandbox/world' {
  interface Books {
    'hr events': EventBook;
  }
}
type AreaRequest = SandboxRequest<'hr events'>;

const message = refusalTranslator(
  {
    EVENT101: 'Give the event a title.',
    EVENT102: 'Choose the day of the event.',
    EVENT103: 'Someone you invited is no longer there. Choose again who to invite.',
  },
  {
    EVENT101: 'Ponga un título al evento.',
    EVENT102: 'Elija el día del evento.',
    EVENT103: 'Alguien de los invitados ya no está. Elija de nuevo a quién invitar.',
  },
);
const refuseWith = createRefuseWith(message);

export const isDay = (text: unknown): text is Day =>
  /^\d{4}-\d\d-\d\d$/.test(`${text}`) && !Number.isNaN(Date.parse(`${text}`));

const ownWorker = ({ book, user }: AreaRequest) => book.people.find(user.weid);

/** True if the user may add events. The firm's staff and terminated employees may not. */
const mayAddEvents = (asked: AreaRequest) => {
  const worker = ownWorker(asked);
  return asked.user.kind !== 'staff' && (!worker || statusOf(worker) !== workerStatuses.terminated);
};

function isInvited(asked: AreaRequest, event: KeptEvent): boolean {
  const worker = ownWorker(asked);
  if (!worker) return false;
  const { position, location } = asked.book.inviteeOf(worker);
  return (
    event.weids.includes(worker.weid) ||
    event.positions.includes(position.clientPositionId) ||
    (location !== undefined && event.locations.includes(location.locationId))
  );
}
const isOwn = ({ user }: AreaRequest, { creator }: KeptEvent) => creator.guid === user.guid;

function recordOf(asked: AreaRequest, event: KeptEvent): CustomEvent {
  const { book } = asked;
  const { day, creator, weids, positions, locations, ...rest } = event;
  return {
    ...rest,
    type: eventKinds.custom,
    eventDate: eventDateOf(day),
    inviteeList: weids.flatMap((weid) => {
      const person = book.people.find(weid);
      return person ? omit(book.inviteeOf(person), ['position', 'location']) : [];
    }),
    positionList: positions.map((clientPositionId) => ({ clientPositionId })),
    locationList: locations.map((locationId) => ({ locationId })),
    createdBy: { firstName: creator.firstName, lastName: creator.lastName },
    customEventCreator: isOwn(asked, event),
  };
}

/** The raises of one sample company can't be loaded. All other events still are. */
const errorsOf = ({ company }: AreaRequest, kinds: ReadonlySet<string>): EventError[] =>
  company.caid === 'A10150' && kinds.has(eventKinds.nextRaise)
    ? [
        {
          description: 'Raises are kept by the employer organization.',
          eventType: eventKinds.nextRaise,
          code: 'EVT-503',
          resolution: '',
        },
      ]
    : [];

const allKinds: readonly string[] = Object.values(eventKinds);
const knownKinds: readonly string[] = [...allKinds, ...Object.values(ownEventKinds)];

function customEvents(
  asked: AreaRequest,
  kinds: ReadonlySet<string>,
  from: Day,
  to: Day,
): OnDay<CustomEvent>[] {
  const withInvitees = kinds.has(eventKinds.custom);
  const isRequested = withInvitees || kinds.has(ownEventKinds.custom);
  if (asked.user.kind === 'staff' || !isRequested) return [];
  return asked.book.events
    .filter((event) => from <= event.day && event.day <= to)
    .filter((event) => event.isCompanyWide || isOwn(asked, event) || isInvited(asked, event))
    .map((event) => {
      const record = recordOf(asked, event);
      return {
        day: event.day,
        event: withInvitees
          ? record
          : omit(record, ['inviteeList', 'positionList', 'locationList']),
      };
    });
}

function eventsFor(asked: AreaRequest): EventsAnswer {
  const { parameters, book, company, user } = asked;
  const {
    notBefore: from = book.people.today,
    eventTypes = allKinds.join(),
    limitDays = 365,
    limitEvents = Infinity,
  } = parameters;
  const { notAfter: to = addDays(from, Number(limitDays)) } = parameters;
  const kinds = new Set(eventTypes.split(','));
  if (![...kinds].every((kind) => knownKinds.includes(kind)) || !isDay(from) || !isDay(to))
    return refuse(400, { reason: 'See `EventQuery` in `apps/hr/src/data/events-service`.' });

  const errors = errorsOf(asked, kinds);
  for (const { eventType } of errors) kinds.delete(eventType!);
  const eventsOfOthers = peopleEvents(asked, company, kinds, from, to);
  const ownKinds = kinds.has(ownEventKinds.people)
    ? [eventKinds.birthday, eventKinds.anniversary]
    : [];
  const ownEvents = peopleEvents(asked, company, new Set(ownKinds), from, to).filter(
    ({ event }) => event.worker?.workerEnterpriseId === user.weid,
  );
  const found: OnDay<CalendarEvent>[] = [
    ...eventsOfOthers,
    ...ownEvents,
    ...customEvents(asked, kinds, from, to),
  ];
  const content = sortBy(found, ['day']).map(({ event }) => event);
  return { content: content.slice(0, Number(limitEvents)), ...(errors.length > 0 && { errors }) };
}

function readSentEvent(asked: AreaRequest): Omit<KeptEvent, 'eventId' | 'creator'> {
  const { book, body } = asked;
  const input: Partial<CustomEventInput> = body ?? {};
  const { eventStartDate, eventDescription, eventLocation, isCompanyWide = false } = input;
  const eventTitle = `${input.eventTitle ?? ''}`.trim();
  if (!eventTitle) return refuseWith('EVENT101', asked);
  if (!isDay(eventStartDate)) return refuseWith('EVENT102', asked);
  const { workerList = [], positionList = [], locationList = [] } = input;
  const employees = new Map(
    book.people.everybody.map((person) => [book.inviteeOf(person).employeeId, person.weid]),
  );
  const weids = workerList.flatMap((id) => employees.get(`${id}`) ?? []);
  const positions = positionList.map(({ clientPositionId }) => clientPositionId);
  const locations = locationList.map(({ locationId }) => locationId);
  const isThere =
    weids.length === workerList.length &&
    positions.every((id) =>
      book.positions.some(({ clientPositionId }) => clientPositionId === id),
    ) &&
    locations.every((id) => book.locations.some(({ locationId }) => locationId === id));
  if (!isThere) return refuseWith('EVENT103', asked);
  return {
    day: eventStartDate,
    eventTitle,
    eventDescription,
    eventLocation,
    isCompanyWide,
    weids,
    positions,
    locations,
  };
}

/** Only the user who created an event can change it. */
const withOwnEvent =
  (work: (asked: AreaRequest, event: KeptEvent) => unknown) =>
  (asked: AreaRequest): unknown => {
    const event =
      asked.book.events.find(({ eventId }) => `${eventId}` === asked.parameters['eventId']) ??
      refuse(404);
    return isOwn(asked, event) ? work(asked, event) : refuse(403);
  };

export const events = area('hr events', {
  companyOf: ({ parameters }) => parameters['qelCaid'],
  canAsk: (_, { products, headcount }) => products.includes('HR') && headcount > 0,
  book: (company, world) => new EventBook(company, world),
  sometimesMissing: ['preferredName', 'workerId'],
  // The service doesn't document the type of a custom event, or the format of `createdBy`. This
  // sends the other possible forms.
  reshapeAnswer: reshapeInTurn(reshapeByDefault, (answer) =>
    cloneDeepWith(answer, (value, name) => {
      if (name === 'type' && value === eventKinds.custom) return 'CustomEvent';
      return name === 'createdBy' ? `${value.firstName} ${value.lastName}` : undefined;
    }),
  ),
  refuse: (reason) =>
    Response.json(
      {
        errors: [{ description: reason, eventType: '', code: 'EVT-422', resolution: '' }],
        messages: [
          { messageId: 'REFUSED', messageText: reason, messageStatus: 'ERROR', status: 'ERROR' },
        ],
      },
      { status: 422 },
    ),
  routes: {
    'GET /rest_eventscalendar/events': eventsFor,
    'GET /rest_eventscalendar/employees': (asked): Answer<Invitee[]> => {
      if (!mayAddEvents(asked)) return refuse(403);
      const invitees = asked.company.people.map(asked.book.inviteeOf);
      return {
        content: sortBy(invitees, ['displayName']).map((one) =>
          markSandboxOnly(one, 'position', 'location'),
        ),
      };
    },
    'GET /rest_eventscalendar/companies/:qelCaid/worker': (asked): Answer<OwnWorker> => {
      const worker = ownWorker(asked);
      return worker ? { content: { statusType: statusOf(worker) } } : {};
    },
    'POST /rest_eventscalendar/customEvents': (asked): Answer<CustomEvent> => {
      if (!mayAddEvents(asked)) return refuse(403);
      const created = asked.book.add({ ...readSentEvent(asked), creator: asked.user });
      return { content: recordOf(asked, created) };
    },
    'PUT /rest_eventscalendar/customEvents/:eventId': withOwnEvent(
      (asked, event): Answer<CustomEvent> => ({
        content: recordOf(asked, Object.assign(event, readSentEvent(asked))),
      }),
    ),
    'DELETE /rest_eventscalendar/customEvents/:eventId/:qelCaid': withOwnEvent(({ book }, event) =>
      book.remove(event),
    ),
  },
});
