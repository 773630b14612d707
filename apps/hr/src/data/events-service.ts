import { addDays, type Day } from '@vandrel/core/day';
import { answers, contentOf, orGone, rowsOf, withoutAnswer } from '@vandrel/framework/answers';
import { broadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { eventKinds, workerStatuses } from './codes';
import type { Answer, CalendarEvent, CustomEvent, CustomEventInput, Events, Invitee, OwnWorker } from './records';

const fromPage = { retryCount: 2, headers: { 'X-PLATFORM': 'WEB_DESKTOP' } } as const;

const remote = restService(
  'quon.humanresources.remote.url',
  {
    events: get<Events>()(
      '/rest_eventscalendar/events?qelCaid=:caid&notBefore=:from?&notAfter=:to?&eventTypes=:kinds?&limitDays=:days?&limitEvents=:most?',
      fromPage,
    ),
    create: post<Answer<CustomEvent>, CustomEventInput>()('/rest_eventscalendar/customEvents?qelCaid=:caid'),
    update: put<Answer<CustomEvent>, CustomEventInput>()('/rest_eventscalendar/customEvents/:eventId?qelCaid=:caid'),
    ownWorker: get<Answer<OwnWorker>>()('/rest_eventscalendar/companies/:caid/worker', { retryCount: 2 }),
    invitees: get<Answer<Invitee[]>>()('/rest_eventscalendar/employees?qelCaid=:caid', fromPage),
  },
  answers,
);

const removal = restService(
  'quon.humanresources.remote.url',
  { remove: del()('/rest_eventscalendar/customEvents/:eventId/:caid') },
  withoutAnswer,
);

/** In days. */
const aYear = 365;

export interface EventsAsked {
  /** The first and the last day. Without them, from today on. */
  from?: Day;
  to?: Day;
  kinds?: readonly string[];
  days?: number;
  most?: number;
}

export const EVENTS_CHANGED = 'vandrel.app.humanresources.events.changed';
/** What has become of a custom event: without `saved`, it is gone. */
export interface EventChange {
  caid: string;
  eventId: number;
  saved?: CustomEvent;
}
const tell = (change: EventChange) => broadcast(EVENTS_CHANGED, change);

/** The events of a company: those of its people, and what it has planned itself. */
export const events = {
  /** What came, and which kinds could not be read. */
  async find(
    { caid }: ClientSelectionItem,
    { kinds, ...asked }: EventsAsked,
  ): Promise<{ events: CalendarEvent[]; errors: NonNullable<Events['errors']> }> {
    const answer = await remote.events({ caid, ...asked, kinds: kinds?.join() });
    // Nobody has said what the service calls them.
    const kindOf = (event: CalendarEvent) =>
      'eventId' in event && event.eventId !== undefined ? { ...event, type: eventKinds.custom } : event;
    return { events: rowsOf(answer).map(kindOf) as CalendarEvent[], errors: answer.errors ?? [] };
  },

  /** One that was on this day, as it is by now: it may have been moved. None where it is gone. */
  async read(company: ClientSelectionItem, eventId: number, day: Day): Promise<CustomEvent | undefined> {
    const found = await events.find(company, { from: addDays(day, -aYear), to: addDays(day, aYear), kinds: [eventKinds.custom] });
    return found.events.filter((one) => one.type === 'Custom').find((one) => one.eventId === eventId);
  },

  /** `entry` is kept for as long as the same one may be saved again. */
  async create({ caid }: ClientSelectionItem, event: CustomEventInput, entry: NewEvent): Promise<void> {
    const saved = await entry.save(event);
    tell({ caid, eventId: saved.eventId, saved });
  },
  async update({ caid }: ClientSelectionItem, eventId: number, event: CustomEventInput): Promise<void> {
    tell({ caid, eventId, saved: contentOf(await remote.update({ caid, eventId }, event)) });
  },
  async remove(company: ClientSelectionItem, eventId: number, day: Day): Promise<void> {
    const { caid } = company;
    await orGone(removal.remove({ caid, eventId }), () => events.read(company, eventId, day));
    tell({ caid, eventId });
  },

  invitees: async ({ caid }: ClientSelectionItem): Promise<Invitee[]> => rowsOf(await remote.invitees({ caid })),

  /** Whoever has left the company enters nothing in its calendar any more. */
  async hasLeft({ caid }: ClientSelectionItem): Promise<boolean> {
    const { content } = await remote.ownWorker({ caid });
    return content?.statusType === workerStatuses.terminated;
  },
};

type Stored = CustomEvent & { requestId?: string };
export type NewEvent = WrittenOnce<CustomEventInput, Stored>;

export const newEvent = (company: ClientSelectionItem): NewEvent => {
  const { caid } = company;
  return new WrittenOnce<CustomEventInput, Stored>({
    create: async (event) => contentOf(await remote.create({ caid }, event)),
    async find({ eventStartDate: day }) {
      const found = await events.find(company, { from: day, to: day, kinds: [eventKinds.custom] });
      return found.events.filter((one) => one.type === 'Custom');
    },
    isIt,
    change: async ({ eventId }, event) => contentOf(await remote.update({ caid, eventId }, event)),
  });
};

const isIt = (one: CustomEvent, { eventTitle, eventDescription = '', eventLocation = '', isCompanyWide }: CustomEventInput) =>
  one.customEventCreator === true &&
  one.eventTitle === eventTitle &&
  (one.eventDescription ?? '') === eventDescription &&
  (one.eventLocation ?? '') === eventLocation &&
  one.isCompanyWide === isCompanyWide;
