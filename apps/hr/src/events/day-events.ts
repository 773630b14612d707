import type { Day } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { eventKinds } from '../data/codes';
import type { EventChange } from '../data/events-service';
import type { CalendarEvent, CustomEvent, PersonEvent } from '../data/records';
import type { Key } from '../texts/en';

type EventKind = CalendarEvent['type'];
export type PersonEventKind = PersonEvent['type'];

interface EventKindDetails {
  icon: string;
  /** Counts the events, such as "3 birthdays". */
  several: Key;
  /** Names a single event, such as "Birthday". */
  title?: Key;
  /** Congratulates users on their own event. */
  own?: Key;
}
interface PersonEventKindDetails extends EventKindDetails {
  title: Key;
  /** The event type, such as "Birthdays". */
  plural: Key;
}

/** The icon and texts of each event type, in the order in which a day shows them. */
export const eventKindDetails: Readonly<
  { Custom: EventKindDetails } & Record<PersonEventKind, PersonEventKindDetails>
> = {
  Custom: { icon: 'calendar-event', several: 'hr.events.several.Custom' },
  Birthday: {
    icon: 'birthday',
    several: 'hr.events.several.Birthday',
    title: 'vandrel.app.humanresources.eventsCalendar.event.birthday.titleText',
    own: 'hr.events.happyBirthday',
    plural: 'hr.events.birthdays',
  },
  Anniversary: {
    icon: 'anniversary',
    several: 'hr.events.several.Anniversary',
    title: 'vandrel.app.humanresources.eventsCalendar.event.anniversary.titleText',
    own: 'vandrel.app.humanresources.eventsCalendar.event.birthday.happyAnniversary',
    plural: 'hr.events.anniversaries',
  },
  NextRaise: {
    icon: 'raise',
    several: 'hr.events.several.NextRaise',
    title: 'hr.events.raise',
    plural: 'hr.events.raises',
  },
};

export const personEventKinds = [
  eventKinds.birthday,
  eventKinds.anniversary,
  eventKinds.nextRaise,
] as const;
const kindOrder = Object.keys(eventKindDetails);

export const isCustom = (event: CalendarEvent): event is CustomEvent =>
  event.type === eventKinds.custom;

/** Returns the day of an event, whose date looks like "3/5/2026". */
export function dayOf({ eventDate }: Pick<CalendarEvent, 'eventDate'>): Day | undefined {
  const [, month = '', day = '', year] =
    /^(\d{1,2})\/(\d{1,2})\/(\d{4})$/.exec(eventDate ?? '') ?? [];
  return year && `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
}

/** Groups events by day. Leaves out events without a valid date, and events of unknown types. */
export function byDay(
  events: readonly CalendarEvent[],
): ReadonlyMap<Day, readonly CalendarEvent[]> {
  const known = events.filter(
    (event) => Object.hasOwn(eventKindDetails, event.type) && dayOf(event),
  );
  return new Map(Object.entries(groupBy(known, (event) => dayOf(event)!)));
}

/** One line of a day: all employees with the same type of event, or one custom event. */
export interface DayLine {
  kind: EventKind;
  events: readonly [CalendarEvent, ...CalendarEvent[]];
}

interface LineOptions {
  /** True if all custom events share one line, too. */
  areCustomEventsTogether?: boolean;
}

export function linesOf(
  events: readonly CalendarEvent[],
  { areCustomEventsTogether = false }: LineOptions = {},
): readonly DayLine[] {
  const groups = groupBy(events, (event) =>
    isCustom(event) && !areCustomEventsTogether ? `Custom ${event.eventId}` : event.type,
  );
  const lines = Object.values(groups).map((eventsOfLine) => ({
    kind: eventsOfLine[0]!.type,
    events: eventsOfLine as unknown as DayLine['events'],
  }));
  return sortBy(lines, [({ kind }) => kindOrder.indexOf(kind)]);
}

/** How many employees the lines don't name, because each line names only the first. */
export function morePeopleCountIn(lines: readonly DayLine[]): number {
  const peopleLines = lines.filter(({ kind }) => kind !== eventKinds.custom);
  return sumBy(peopleLines, ({ events }) => events.length - 1);
}

/** Replaces or adds the saved event. Without `saved`, removes the event. */
export function withChange(
  events: readonly CalendarEvent[],
  { eventId, saved }: EventChange,
): readonly CalendarEvent[] {
  const rest = events.filter((event) => !isCustom(event) || event.eventId !== eventId);
  return saved ? [...rest, saved] : rest;
}

export const firstNameOf = ({ preferredName, firstName }: PersonEvent): string =>
  preferredName || (firstName ?? '');
export const nameOf = (event: PersonEvent): string =>
  standardFormatName(firstNameOf(event), event.lastName);
