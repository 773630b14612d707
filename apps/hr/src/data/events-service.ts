import { addDays, type Day } from '@vandrel/core/day';
import { done, ensureDeleted, inLanguage, optionalRecord, page, record, rows } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { eventKinds, workerStatuses } from './codes';
import type { CalendarEvent, CustomEvent, CustomEventInput, EventError, Invitee, OwnWorker } from './records';

const fromPage = { retryCount: 2, headers: { 'X-PLATFORM': 'WEB_DESKTOP' } } as const;

const remote = restService(
  'quon.humanresources.remote.url',
  {
    /**
     * What is left out: they come from today on, by the company’s clock, and for a year. `kinds` are joined by commas, and `ownEventKinds`
     * may be one of them; without any, all come that the user may see.
     */
    events: page(
      get<CalendarEvent>()(
        '/rest_eventscalendar/events?qelCaid=:caid&notBefore=:from?&notAfter=:to?&eventTypes=:kinds?&limitDays=:days?&limitEvents=:most?',
        fromPage,
      ),
    ),
    // The calendar shows it: without it in the answer, the new one is looked for.
    create: record(post<CustomEvent, CustomEventInput>()('/rest_eventscalendar/customEvents?qelCaid=:caid')),
    update: optionalRecord(put<CustomEvent, CustomEventInput>()('/rest_eventscalendar/customEvents/:eventId?qelCaid=:caid')),
    remove: done(del()('/rest_eventscalendar/customEvents/:eventId/:caid')),
    ownWorker: optionalRecord(get<OwnWorker>()('/rest_eventscalendar/companies/:caid/worker', { retryCount: 2 })),
    invitees: rows(get<Invitee>()('/rest_eventscalendar/employees?qelCaid=:caid', fromPage)),
  },
  inLanguage,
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

/** Nobody has said what the service calls those that a company plans itself. */
const customOf = (event: CustomEvent): CustomEvent => ({ ...event, type: eventKinds.custom });
const isCustom = (event: CalendarEvent): event is CustomEvent => 'eventId' in event;

/** The events of a company: those of its people, and what it has planned itself. */
export const events = {
  /** What came, and which kinds could not be read. */
  async find(
    { caid }: ClientSelectionItem,
    { kinds, ...asked }: EventsAsked,
  ): Promise<{ events: CalendarEvent[]; errors: readonly EventError[] }> {
    const found = await remote.events({ caid, ...asked, kinds: kinds?.join() });
    return { events: found.rows.map((event) => (isCustom(event) ? customOf(event) : event)), errors: found.errors };
  },

  /** One that was on this day, as it is by now: it may have been moved. None where it is gone. */
  async read(company: ClientSelectionItem, eventId: number, day: Day): Promise<CustomEvent | undefined> {
    const found = await events.find(company, { from: addDays(day, -aYear), to: addDays(day, aYear), kinds: [eventKinds.custom] });
    return found.events.filter(isCustom).find((one) => one.eventId === eventId);
  },

  /** `entry` is kept for as long as the same one may be saved again. */
  async create({ caid }: ClientSelectionItem, event: CustomEventInput, entry: NewEventSave): Promise<void> {
    const saved = await entry.save(event);
    tell({ caid, eventId: saved.eventId, saved });
  },
  /** Once nobody saves it again: only the answer may have been lost, and then the calendars show it. */
  async tellIfSaved(company: ClientSelectionItem, sent: NewEventSave | { eventId: number; day: Day }): Promise<void> {
    const saved = 'eventId' in sent ? await events.read(company, sent.eventId, sent.day) : (await sent.look()).found;
    if (saved) tell({ caid: company.caid, eventId: saved.eventId, saved });
  },
  /** Where only the answer is lost, `isSaved` judges by the event. */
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

  /** Whoever has left the company enters nothing in its calendar any more. */
  hasUserLeft: async ({ caid }: ClientSelectionItem): Promise<boolean> =>
    (await remote.ownWorker({ caid }))?.statusType === workerStatuses.terminated,
};

/** As it stands now: the answer may say no more than its id, or nothing. */
async function whole(company: ClientSelectionItem, eventId: number, day: Day, answer?: CustomEvent): Promise<CustomEvent> {
  const event = answer?.eventDate ? answer : await events.read(company, eventId, day);
  if (!event) throw new DataError('The event is gone.');
  return customOf(event);
}

const change = async (company: ClientSelectionItem, eventId: number, event: CustomEventInput): Promise<CustomEvent> =>
  whole(company, eventId, event.eventStartDate, await remote.update({ caid: company.caid, eventId }, event));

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

const isIt = (one: CustomEvent, { eventTitle, eventDescription = '', eventLocation = '', isCompanyWide }: CustomEventInput) =>
  one.customEventCreator === true &&
  one.eventTitle === eventTitle &&
  (one.eventDescription ?? '') === eventDescription &&
  (one.eventLocation ?? '') === eventLocation &&
  Boolean(one.isCompanyWide) === isCompanyWide;
