import type { Day } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { groupBy, sortBy } from 'es-toolkit';
import { eventKinds } from '../data/codes';
import type { EventChange } from '../data/events-service';
import type { CalendarEvent, CustomEvent, PersonEvent } from '../data/records';
import type { Key } from '../texts/en';

export type EventKind = CalendarEvent['type'];
export type PersonEventKind = PersonEvent['type'];

/** The icon and texts of each event type, in the order in which a day shows them. */
export const eventKindDetails = {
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
} as const satisfies Record<
  EventKind,
  { icon: string; several: Key; title?: Key; own?: Key; plural?: Key }
>;

export const personEventKinds = [
  eventKinds.birthday,
  eventKinds.anniversary,
  eventKinds.nextRaise,
] as const;
const order = Object.keys(eventKindDetails);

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

/** With `areTogether`, all custom events share one line, too. */
export function linesOf(events: readonly CalendarEvent[], areTogether = false): readonly DayLine[] {
  const groups = groupBy(events, (event) =>
    isCustom(event) && !areTogether ? `Custom ${event.eventId}` : event.type,
  );
  const lines = Object.values(groups).map((all) => ({
    kind: all[0]!.type,
    events: all as unknown as DayLine['events'],
  }));
  return sortBy(lines, [({ kind }) => order.indexOf(kind)]);
}

/** How many employees the lines don't name, because each line names only the first. */
export const morePeopleCountIn = (lines: readonly DayLine[]): number =>
  lines.reduce(
    (count, { kind, events }) => (kind === eventKinds.custom ? count : count + events.length - 1),
    0,
  );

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
