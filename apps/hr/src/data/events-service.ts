import { addDays, type Day } from '@vandrel/core/day';
import {
  done,
  ensureDeleted,
  inLanguage,
  optionalRecord,
  page,
  record,
  rows,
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
        '/rest_eventscalendar/events?qelCaid=:caid&notBefore=:from?&notAfter=:to?&eventTypes=:kinds?&limitDays=:days?&limitEvents=:most?',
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
  inLanguage,
);

const aYear = 365;

export interface EventsAsked {
  /** The first and the last day. By default, the range starts today. */
  from?: Day;
  to?: Day;
  kinds?: readonly string[];
  days?: number;
  most?: number;
}

export const EVENTS_CHANGED = 'vandrel.app.humanresources.events.changed';
/** A custom event that was saved or deleted. Without `saved`, it was deleted. */
export interface EventChange {
  caid: string;
  eventId: number;
  saved?: CustomEvent;
}
const tell = (change: EventChange) => broadcast(EVENTS_CHANGED, change);

/** Sets the type of custom events, because it isn't documented what the service sends. */
const customOf = (event: CustomEvent): CustomEvent => ({ ...event, type: eventKinds.custom });
const isCustom = (event: CalendarEvent): event is CustomEvent => 'eventId' in event;

export const events = {
  async find(
    { caid }: ClientSelectionItem,
    { kinds, ...asked }: EventsAsked,
  ): Promise<{ events: CalendarEvent[]; errors: readonly EventError[] }> {
    const found = await remote.events({ caid, ...asked, kinds: kinds?.join() });
    return {
      events: found.rows.map((event) => (isCustom(event) ? customOf(event) : event)),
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
      from: addDays(day, -aYear),
      to: addDays(day, aYear),
      kinds: [eventKinds.custom],
    });
    return found.events.filter(isCustom).find((one) => one.eventId === eventId);
  },

  /** Pass the same `entry` for each retry, so that the event isn't created twice. */
  async create(
    { caid }: ClientSelectionItem,
    event: CustomEventInput,
    entry: NewEventSave,
  ): Promise<void> {
    const saved = await entry.save(event);
    tell({ caid, eventId: saved.eventId, saved });
  },
  /**
   * Called when the user gives up on a save. If only the response was lost, the calendars get the
   * saved event.
   */
  async tellIfSaved(
    company: ClientSelectionItem,
    sent: NewEventSave | { eventId: number; day: Day },
  ): Promise<void> {
    const saved =
      'eventId' in sent
        ? await events.read(company, sent.eventId, sent.day)
        : (await sent.look()).found;
    if (saved) tell({ caid: company.caid, eventId: saved.eventId, saved });
  },
  /** If the response is lost, `isSaved` decides whether the event was saved. */
  async update(
    company: ClientSelectionItem,
    eventId: number,
    event: CustomEventInput,
    isSaved: (now: CustomEvent) => boolean,
  ): Promise<void> {
    let saved: CustomEvent | undefined;
    const send = async () => {
      saved = await change(company, eventId, event);
    };
    await new IdempotentRequest().send(send, async () => {
      saved = await events.read(company, eventId, event.eventStartDate);
      return saved !== undefined && isSaved(saved);
    });
    tell({ caid: company.caid, eventId, saved: saved! });
  },
  async remove(company: ClientSelectionItem, eventId: number, day: Day): Promise<void> {
    const { caid } = company;
    await ensureDeleted(remote.remove({ caid, eventId }), () => events.read(company, eventId, day));
    tell({ caid, eventId });
  },

  invitees: ({ caid }: ClientSelectionItem): Promise<Invitee[]> => remote.invitees({ caid }),

  /** True if the user no longer works at the company. They can't add events then. */
  hasUserLeft: async ({ caid }: ClientSelectionItem): Promise<boolean> =>
    (await remote.ownWorker({ caid }))?.statusType === workerStatuses.terminated,
};

/** Returns the complete event. The response to a save may contain only its ID, or nothing. */
async function whole(
  company: ClientSelectionItem,
  eventId: number,
  day: Day,
  answer?: CustomEvent,
): Promise<CustomEvent> {
  const event = answer?.eventDate ? answer : await events.read(company, eventId, day);
  if (!event) throw new DataError('The event is gone.');
  return customOf(event);
}

const change = async (
  company: ClientSelectionItem,
  eventId: number,
  event: CustomEventInput,
): Promise<CustomEvent> =>
  whole(
    company,
    eventId,
    event.eventStartDate,
    await remote.update({ caid: company.caid, eventId }, event),
  );

export type NewEventSave = IdempotentSave<CustomEventInput, CustomEvent>;

export const newEventSave = (company: ClientSelectionItem): NewEventSave =>
  new IdempotentSave<CustomEventInput, CustomEvent>({
    async create(event) {
      const created = await remote.create({ caid: company.caid }, event);
      return whole(company, created.eventId, event.eventStartDate, created);
    },
    async find({ eventStartDate: day }) {
      const found = await events.find(company, { from: day, to: day, kinds: [eventKinds.custom] });
      return found.events.filter(isCustom);
    },
    isIt,
    change: ({ eventId }, event) => change(company, eventId, event),
  });

const isIt = (
  one: CustomEvent,
  { eventTitle, eventDescription = '', eventLocation = '', isCompanyWide }: CustomEventInput,
) =>
  one.customEventCreator === true &&
  one.eventTitle === eventTitle &&
  (one.eventDescription ?? '') === eventDescription &&
  (one.eventLocation ?? '') === eventLocation &&
  Boolean(one.isCompanyWide) === isCompanyWide;
