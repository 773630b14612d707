import { addDays, type Day } from '@vandrel/core/day';
import {
  done,
  ensureDeleted,
  optionalRecord,
  page,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { eventKinds, workerStatuses } from './codes';
import type {
  CalendarEvent,
  CustomEvent,
  CustomEventInput,
  EventError,
  Invitee,
  OwnWorker,
} from './records';

const fromPage = { retryCount: 2, headers: { 'X-PLATFORM': 'WEB_DESKTOP' } } as const;

const remote = restService(
  'quon.humanresources.remote.url',
  {
    /**
     * Returns the events of one year from today on, in the company's time zone, unless other days
     * are given. `kinds` are separated by commas, and can include one of `ownEventKinds`. Without
     * `kinds`, the service returns all events that the user may see.
     */
    events: page(
      get<CalendarEvent>()(
        '/rest_eventscalendar/events?qelCaid=:caid&notBefore=:from?&notAfter=:to?&eventTypes=:kinds?&limitDays=:limitDays?&limitEvents=:limitEvents?',
        fromPage,
      ),
    ),
    // The calendar needs the saved event. If the response doesn't contain it, the event is looked
    // up.
    create: record(
      post<CustomEvent, CustomEventInput>()('/rest_eventscalendar/customEvents?qelCaid=:caid'),
    ),
    update: optionalRecord(
      put<CustomEvent, CustomEventInput>()(
        '/rest_eventscalendar/customEvents/:eventId?qelCaid=:caid',
      ),
    ),
    remove: done(del()('/rest_eventscalendar/customEvents/:eventId/:caid')),
    ownWorker: optionalRecord(
      get<OwnWorker>()('/rest_eventscalendar/companies/:caid/worker', { retryCount: 2 }),
    ),
    invitees: rows(get<Invitee>()('/rest_eventscalendar/employees?qelCaid=:caid', fromPage)),
  },
  textsInUserLanguage,
);

const daysInYear = 365;

export interface EventQuery {
  /** The first and the last day. By default, the range starts today. */
  from?: Day;
  to?: Day;
  kinds?: readonly string[];
  limitDays?: number;
  limitEvents?: number;
}

export const EVENTS_CHANGED = 'vandrel.app.humanresources.events.changed';
/** A custom event that was saved or deleted. Without `saved`, it was deleted. */
export interface EventChange {
  caid: string;
  eventId: number;
  saved?: CustomEvent;
}
const reportChange = (change: EventChange) => broadcast(EVENTS_CHANGED, change);

/** Sets the type of custom events, because it isn't documented what the service sends. */
const asCustomEvent = (event: CustomEvent): CustomEvent => ({ ...event, type: eventKinds.custom });
const isCustom = (event: CalendarEvent): event is CustomEvent => 'eventId' in event;

export const events = {
  async find(
    { caid }: ClientSelectionItem,
    { kinds, ...limits }: EventQuery,
  ): Promise<{ events: CalendarEvent[]; errors: readonly EventError[] }> {
    const found = await remote.events({ caid, ...limits, kinds: kinds?.join() });
    return {
      events: found.rows.map((event) => (isCustom(event) ? asCustomEvent(event) : event)),
      errors: found.errors,
    };
  },

  /**
   * Returns the current version of a custom event, or undefined if it was deleted. `day` is its
   * last known day. The search covers a year before and after, because the event may have been
   * moved.
   */
  async read(
    company: ClientSelectionItem,
    eventId: number,
    day: Day,
  ): Promise<CustomEvent | undefined> {
    const found = await events.find(company, {
      from: addDays(day, -daysInYear),
      to: addDays(day, daysInYear),
      kinds: [eventKinds.custom],
    });
    return found.events.filter(isCustom).find((one) => one.eventId === eventId);
  },

  /** Pass the same `save` for each retry, so that the event isn't created twice. */
  async create(
    { caid }: ClientSelectionItem,
    event: CustomEventInput,
    save: NewEventSave,
  ): Promise<void> {
    const saved = await save.save(event);
    reportChange({ caid, eventId: saved.eventId, saved });
  },
  /**
   * Called when the user gives up on a save. If only the response was lost, the calendars get the
   * saved event.
   */
  async tellIfSaved(
    company: ClientSelectionItem,
    sent: NewEventSave | { eventId: number; day: Day },
  ): Promise<void> {
    const saved = await findSent(company, sent);
    if (saved) reportChange({ caid: company.caid, eventId: saved.eventId, saved });
  },
  /** If the response is lost, `isSaved` decides whether the event was saved. */
  async update(
    company: ClientSelectionItem,
    eventId: number,
    event: CustomEventInput,
    isSaved: (now: CustomEvent) => boolean,
  ): Promise<void> {
    let savedEvent: CustomEvent | undefined;
    const send = async () => {
      savedEvent = await change(company, eventId, event);
    };
    await new IdempotentRequest().send(send, async () => {
      savedEvent = await events.read(company, eventId, event.eventStartDate);
      return savedEvent !== undefined && isSaved(savedEvent);
    });
    reportChange({ caid: company.caid, eventId, saved: savedEvent! });
  },
  async remove(company: ClientSelectionItem, eventId: number, day: Day): Promise<void> {
    const { caid } = company;
    await ensureDeleted(remote.remove({ caid, eventId }), () => events.read(company, eventId, day));
    reportChange({ caid, eventId });
  },

  invitees: ({ caid }: ClientSelectionItem): Promise<Invitee[]> => remote.invitees({ caid }),

  /** True if the user no longer works at the company. They can't add events then. */
  async hasUserLeft({ caid }: ClientSelectionItem): Promise<boolean> {
    const worker = await remote.ownWorker({ caid });
    return worker?.statusType === workerStatuses.terminated;
  },
};

async function findSent(
  company: ClientSelectionItem,
  sentEvent: NewEventSave | { eventId: number; day: Day },
): Promise<CustomEvent | undefined> {
  if ('eventId' in sentEvent) return events.read(company, sentEvent.eventId, sentEvent.day);
  const { found } = await sentEvent.findStored();
  return found;
}

/** Returns the complete event. The response to a save may contain only its ID, or nothing. */
async function completeEvent(
  company: ClientSelectionItem,
  eventId: number,
  day: Day,
  answer?: CustomEvent,
): Promise<CustomEvent> {
  const event = answer?.eventDate ? answer : await events.read(company, eventId, day);
  if (!event) throw new DataError('The event is gone.');
  return asCustomEvent(event);
}

async function change(
  company: ClientSelectionItem,
  eventId: number,
  event: CustomEventInput,
): Promise<CustomEvent> {
  const updated = await remote.update({ caid: company.caid, eventId }, event);
  return completeEvent(company, eventId, event.eventStartDate, updated);
}

export type NewEventSave = IdempotentSave<CustomEventInput, CustomEvent>;

export const newEventSave = (company: ClientSelectionItem): NewEventSave =>
  new IdempotentSave<CustomEventInput, CustomEvent>({
    async create(event) {
      const created = await remote.create({ caid: company.caid }, event);
      return completeEvent(company, created.eventId, event.eventStartDate, created);
    },
    async find({ eventStartDate: day }) {
      const found = await events.find(company, { from: day, to: day, kinds: [eventKinds.custom] });
      return found.events.filter(isCustom);
    },
    isIt,
    change: ({ eventId }, event) => change(company, eventId, event),
  });

const isIt = (
  storedEvent: CustomEvent,
  { eventTitle, eventDescription = '', eventLocation = '', isCompanyWide }: CustomEventInput,
) =>
  storedEvent.customEventCreator === true &&
  storedEvent.eventTitle === eventTitle &&
  (storedEvent.eventDescription ?? '') === eventDescription &&
  (storedEvent.eventLocation ?? '') === eventLocation &&
  Boolean(storedEvent.isCompanyWide) === isCompanyWide;
